import { PortalMessages } from '#shared/service-api/portal';

// A plain browser has no such object.
const channel = window.preloadedApi?.channel;
const form = document.querySelector('form');
const { note } = form.elements;

note.value = localStorage.getItem('note') ?? '';
form.addEventListener('submit', (event) => {
  event.preventDefault();
  localStorage.setItem('note', note.value);
  channel?.send(PortalMessages.Note, note.value);
});

document.getElementById('flood').addEventListener('click', () => {
  setInterval(() => {
    for (let count = 0; count < 1000; count++) channel?.send('flood', count);
  });
});

// A list too long for the script engine ends its process, without filling the machine's memory first.
document.getElementById('crash').addEventListener('click', () => ' '.repeat(2 ** 28).split(''));

channel?.addEventListener(PortalMessages.User, (_event, name) => {
  if (name) document.querySelector('h1').textContent = `Welcome, ${name}`;
});
channel?.addEventListener(PortalMessages.Hello, () => channel.send(PortalMessages.Ready));
channel?.send(PortalMessages.Ready);
