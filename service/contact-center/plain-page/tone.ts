const samplesPerSecond = 16_000;
const seconds = 0.4;
const headerSize = 44;

/** Two short rising notes, as a WAV file of one channel and 16 bits. */
export function newMessageTone(): Buffer {
  const count = samplesPerSecond * seconds;
  const wave = Buffer.alloc(headerSize + count * 2);
  wave.write('RIFF');
  wave.writeUInt32LE(wave.length - 8, 4);
  wave.write('WAVEfmt ', 8);
  // The format's size; PCM and one channel; samples and bytes a second; bytes and bits a sample.
  const format = [16, 0x1_0001, samplesPerSecond, samplesPerSecond * 2, 0x10_0002];
  for (const [index, value] of format.entries()) wave.writeUInt32LE(value, 16 + index * 4);
  wave.write('data', 36);
  wave.writeUInt32LE(count * 2, 40);

  for (let sample = 0; sample < count; sample++) {
    const hertz = sample < count / 2 ? 660 : 880;
    const time = (sample % (count / 2)) / samplesPerSecond;
    const loudness = Math.min(time * 200, 1) * (1 - time / (seconds / 2)) ** 2;
    wave.writeInt16LE(Math.round(12_000 * loudness * Math.sin(2 * Math.PI * hertz * time)), headerSize + sample * 2);
  }
  return wave;
}
