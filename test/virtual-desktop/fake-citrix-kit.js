/** Plays the vendor's kit over the page's own WebRTC. `citrixClient` is the test's end of it. */
export function sdk() {
  // Taken when the kit is loaded, so the fake keeps the browser's own classes even after the page
  // has put others in their place.
  const { RTCPeerConnection, MediaStream } = window;
  const client = { calls: [], tell: undefined };
  // The clone keeps the arguments as they were at the call, whatever the caller does to them
  // later.
  const record = (name, ...args) => client.calls.push([name, ...structuredClone(args)]);
  const capture = () => document.createElement('canvas').captureStream();

  class CitrixPeerConnection {
    oid = 7;
    iceConnectionState = 'new';
    #own = new RTCPeerConnection();
    constructor(configuration) {
      record('connection', configuration);
      // Gives the offer an audio section without any device. The configuration is recorded but not
      // passed on to the real connection.
      this.#own.addTransceiver('audio');
    }
    createOffer(success, failure, options) {
      record('createOffer', options);
      this.#own.createOffer().then(success, failure);
    }
    createAnswer() {
      return this.#own.createAnswer();
    }
    setLocalDescription(description) {
      return this.#own.setLocalDescription(description);
    }
    setRemoteDescription(description, success, failure) {
      record('setRemoteDescription');
      this.#own.setRemoteDescription(description).then(success, failure);
    }
    /**
     * One array for the connection's whole life, so a handler set on `dtmf` is still there at the
     * next `getSenders`. The second sender has no `dtmf`, a case that callers must bear.
     */
    senders = [{ dtmf: {} }, { dtmf: null }];
    getSenders() {
      return this.senders;
    }
    close() {
      record('close');
    }
  }

  window.citrixClient = client;
  window.CitrixWebRTC = {
    CitrixPeerConnection,
    // `tell` is undefined until the page registers its callback.
    setVMEventCallback: (callback) => Object.assign(client, { tell: (event) => callback({ event, version: {} }) }),
    isFeatureOn: () => true,
    createMediaStream: (...args) => Object.assign(new MediaStream(...args), { isRedirected: true }),
    enumerateDevices: async () => [{ deviceId: 'remote', label: 'Headset (redirected)', kind: 'audiooutput' }],
    getUserMedia(constraints, success) {
      record('getUserMedia', constraints);
      success(capture());
    },
    async getDisplayMedia(constraints) {
      record('getDisplayMedia', constraints);
      return capture();
    },
  };

  // The virtual desktop's own loudspeakers.
  navigator.mediaDevices.enumerateDevices = async () => [
    { deviceId: 'microphone', label: 'Headset', kind: 'audioinput' },
    { deviceId: 'local', label: 'Headset', kind: 'audiooutput' },
  ];
  HTMLMediaElement.prototype.setSinkId = async (id) => {
    // Knows only the desktop's own loudspeaker. A page that asks for `remote` gets through only if
    // the id has been changed to `local` on the way.
    if (id !== 'local') throw new Error('Requested device not found');
    record('setSinkId', id);
  };
}
