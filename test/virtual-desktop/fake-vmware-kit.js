/** Plays the vendor's kit. `horizonClient` is the test's end of it. */
export function sdk() {
  window.VMwareWebRtcRedirectionAPI = {
    async initSDK(_options, _name, tell) {
      window.horizonClient = { port: await window.getHorizonWSSPort(), id: await window.getHorizonClientID(), tell };
    },
  };
}
