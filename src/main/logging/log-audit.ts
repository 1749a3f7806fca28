import { readFileSync } from 'node:fs';
import * as v from 'valibot';

const auditSchema = v.object({ files: v.array(v.object({ date: v.number(), name: v.string(), hash: v.string() })) });

/**
 * The writer's record of the files that it has made and will delete, in the writer's own form.
 * @param keepingTime Days, such as "7d", or a number of files. With 0 there is no record, and all files stay.
 */
export function readAudit(auditFile: string, keepingTime: string) {
  const keep = { days: keepingTime.endsWith('d'), amount: Number.parseInt(keepingTime, 10) };
  return keep.amount > 0 ? { keep, auditLog: auditFile, files: readFiles(auditFile), hashType: 'sha256' } : null;
}

/** A missing or damaged record starts anew. */
function readFiles(auditFile: string) {
  try {
    return v.parse(auditSchema, JSON.parse(readFileSync(auditFile, 'utf8'))).files;
  } catch {
    return [];
  }
}
