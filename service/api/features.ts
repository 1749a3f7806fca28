import type { ServerFeatureTree } from '#shared/service-api/records';

/** A copy of the tree with one flag, given by its dotted path, switched; the groups above it are on. */
export function withFeature(tree: ServerFeatureTree, flag: string, enabled: boolean): ServerFeatureTree {
  const [name = '', ...below] = flag.split('.');
  const features = tree[name]?.features as ServerFeatureTree | undefined;
  if (below.length === 0) return { ...tree, [name]: { enabled, features } };
  return { ...tree, [name]: { enabled: true, features: withFeature(features ?? {}, below.join('.'), enabled) } };
}

/**
 * Not `core.hotkeys`: it takes Ctrl+F from every other program, for a search that no plugin offers yet. Nor
 * `desktop.kessaExtensions`: a user without the folder for extensions would find an error in each day's log.
 */
export const initialFeatures = [
  'cca.callHoldTimer',
  'cca.callNotification',
  'cca.destinationListMultiFields',
  'cca.destinationSearchMultiFields',
  'cca.languageSelector',
  'cca.newMonitoring.queueInteractionsVoiceCallbacks',
  'cca.rememberSelectedCallerId',
  'core.coBranding',
  'core.platformSdkSupport',
].reduce<ServerFeatureTree>((tree, flag) => withFeature(tree, flag, true), {});
