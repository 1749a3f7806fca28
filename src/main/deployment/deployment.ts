import { readFile } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { assertIsDefined } from '#shared/assertions/assert';
import { type Deployment, parseDeployment } from '#shared/configuration/parse-deployment';
import { localMeetingHost } from '#shared/service-api/local-service';
import { app } from '#shell';
import { ensureLocalService } from './local-service';

let deployment: Deployment | undefined;

const isName = (nameOrPath: string) => /^[\w-]+$/.test(nameOrPath);

/** Named deployments lie beside the application folder: pages can fetch whatever lies inside it. */
function deploymentFile(nameOrPath: string): string {
  return isName(nameOrPath)
    ? join(app.folder('application'), '..', 'deployments', `${nameOrPath}.json`)
    : resolve(nameOrPath);
}

/**
 * Reads the deployment that KESSA_DEPLOYMENT names, and starts the local service if it wants one. Call it once the
 * user-data folder is set. Rejects with a message meant for the operator.
 */
export async function loadDeployment(): Promise<void> {
  const { KESSA_DEPLOYMENT: chosen } = process.env;
  const file = deploymentFile(chosen || 'local');
  if (chosen) app.keepEnvironment('KESSA_DEPLOYMENT', isName(chosen) ? chosen : file);
  const content = await readFile(file, 'utf8').catch(({ code }: NodeJS.ErrnoException) => {
    throw new Error(
      `The deployment file ${file} can't be read (${code}). Set KESSA_DEPLOYMENT to a deployment's name or path.`,
    );
  });

  // Checked with any port first: no service is started for a malformed file.
  const checked = parseDeployment(content, file, 1);
  deployment = checked;
  if (checked.warning) console.error(checked.warning);
  if (!checked.localService) return;
  const { port, secure } = await ensureLocalService(app.folder('userData'));
  deployment = parseDeployment(content, file, port);
  app.addSwitch('host-resolver-rules', `MAP ${localMeetingHost} 127.0.0.1:${secure.port}`);
  app.addSwitch('ignore-certificate-errors-spki-list', secure.keyDigest);
}

export function getDeployment(): Deployment {
  assertIsDefined(deployment, 'Expected the deployment to be loaded');
  return deployment;
}
