api.on('count', (_event, number) => api.send('counted', number));
addEventListener('beforeunload', () => api.send('note', 'beforeunload'));
