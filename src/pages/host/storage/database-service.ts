import { Injectable } from '@angular/core';
import { type IDBPDatabase, openDB } from 'idb';

export interface DatabaseSchema {
  name: string;
  version: number;
  /** The path of each table's primary key, by the table's name. */
  tables: Record<string, { keyPath: string }>;
}

export interface Table<Row> {
  get(key: IDBValidKey): Promise<Row | undefined>;
  /** Adds or replaces. */
  put(row: Row): Promise<void>;
}

/** An IndexedDB database, opened at its first use. An upgrade adds the tables that are missing. */
export class Database {
  private connection?: Promise<IDBPDatabase>;

  constructor(private readonly schema: DatabaseSchema) {}

  table<Row>(name: string): Table<Row> {
    return {
      get: async (key) => (await this.open()).get(name, key),
      put: async (row) => void (await (await this.open()).put(name, row)),
    };
  }

  /** Gives the names of the cleared tables. */
  async clearAllTables(): Promise<string[]> {
    const database = await this.open();
    const names = [...database.objectStoreNames];
    await Promise.all(names.map((name) => database.clear(name)));
    return names;
  }

  private open(): Promise<IDBPDatabase> {
    const { name, version, tables } = this.schema;
    const forget = () => {
      this.connection = undefined;
    };
    this.connection ??= openDB(name, version, {
      upgrade(database) {
        for (const [table, options] of Object.entries(tables)) {
          if (!database.objectStoreNames.contains(table)) database.createObjectStore(table, options);
        }
      },
      terminated: forget,
    }).catch((error) => {
      forget();
      throw error;
    });
    return this.connection;
  }
}

@Injectable({ providedIn: 'root' })
export class DatabaseService {
  private readonly databases = new Map<string, Database>();

  /** All who register one name share one connection. */
  register(schema: DatabaseSchema): Database {
    const database = this.databases.get(schema.name) ?? new Database(schema);
    this.databases.set(schema.name, database);
    return database;
  }
}
