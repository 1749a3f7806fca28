import { app } from '#shell';
import { FileStorageService } from '../../../src/main/storage/file-storage-service';

// Adds one setting after the other beside a large one, and prints each key once it has been written.
let key = '';
let round = 0;

function addSetting(): void {
  key = `${process.pid}-${round++}`;
  storage.setItems([
    ['large', 'x'.repeat(2_000_000)],
    [key, 'kept'],
  ]);
}

function debug(message: string): void {
  if (!message.endsWith('Storage mutation completed')) return;
  console.log(key);
  addSetting();
}

const ignore = () => {};
app.setFolder('userData', process.env.HOME as string);
const storage = new FileStorageService({}, { debug, info: ignore, warn: ignore, error: ignore, system: ignore });
storage.initialize();
addSetting();
