api.on('count', (_event, number) => sessionStorage.setItem('counted', `${sessionStorage.counted ?? ''} ${number}`));
addEventListener('beforeunload', () => api.send('note', 'beforeunload'));
