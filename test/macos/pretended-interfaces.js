// Preloaded into every thread: the machine has one more network interface while the user has a file "cable".
import { existsSync } from 'node:fs';
import { syncBuiltinESMExports } from 'node:module';
import os from 'node:os';
import { join } from 'node:path';

const { networkInterfaces } = os;
os.networkInterfaces = () => ({
  ...networkInterfaces(),
  ...(existsSync(join(os.homedir(), 'cable')) && { en7: [{ address: '192.0.2.7', internal: false }] }),
});
syncBuiltinESMExports();
