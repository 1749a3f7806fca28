/**
 * Sends a form of the control page as JSON and shows the answer in the form's own `output`,
 * without leaving the page. One listener on the document serves all forms, and `send` turns a
 * failed connection or an unreadable answer into a message.
 */
async function send(form) {
  try {
    const response = await fetch(form.action, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(Object.fromEntries(new FormData(form))),
    });
    return { ...(await response.json()), failed: !response.ok };
  } catch {
    return {
      message: 'The service has ended. Start the application and open the address that it prints.',
      failed: true,
    };
  }
}

document.addEventListener('submit', async (event) => {
  event.preventDefault();
  const output = event.target.querySelector('output');
  output.className = '';
  output.textContent = 'Sending…';
  const { message, id, failed } = await send(event.target);
  output.className = failed ? 'failed' : '';
  // The id is added only in a form that itself has a field named `id`.
  output.textContent = id && event.target.elements.id ? `${message} Id: ${id}` : message;
});
