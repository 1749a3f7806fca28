/** The part of the package that we use; it brings no types. */
declare module 'file-stream-rotator' {
  export interface RotatingStream {
    /** The files that the stream has made and will delete. */
    auditLog: object | null;
    write(text: string): void;
    end(done: () => void): void;
    on(event: 'rotate', listener: (oldFile: string, newFile: string) => void): this;
    on(event: 'error', listener: (error: Error) => void): this;
  }

  interface Options {
    /** With "%DATE%" where the date goes. */
    filename: string;
    frequency: 'custom';
    date_format: string;
    /** Such as "10m". */
    size: string;
    /** Closes a file that has been replaced. */
    end_stream: boolean;
    /** By default it reports on the terminal. */
    verbose: boolean;
    file_options: { flags: string };
  }

  const rotator: { getStream(options: Options): RotatingStream };
  export default rotator;
}
