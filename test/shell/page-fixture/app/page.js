api.on('count', (_event, number) => sessionStorage.setItem(sessionStorage.length, number));
addEventListener('beforeunload', () => api.send('note', 'beforeunload'));
