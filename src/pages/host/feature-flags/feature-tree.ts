import { assertIsDefined } from '#shared/assertions/assert';

/** Any group may arrive as a single flag and any flag as a group: read it with `featureAt`. */
export interface FeatureTree {
  readonly [name: string]: Feature;
}

export type Feature = boolean | FeatureTree;

export function isFeatureTree(value: unknown): value is FeatureTree {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

export function featureAt(root: Feature | undefined, ...path: string[]): Feature | undefined {
  return path.reduce((node, name) => (isFeatureTree(node) && Object.hasOwn(node, name) ? node[name] : undefined), root);
}

/** Turns the service's switch nodes into flags, over the defaults. Throws at a node that is no such thing. */
export function normalizeServerFeatures(serverTree: unknown, defaults: Feature | undefined): FeatureTree {
  const normalized = membersOf(serverTree ?? {})
    .filter(([, node]) => membersOf(node).length > 0)
    .map(([name, node]) => [name, normalizeNode(node as object, featureAt(defaults, name))]);
  return { ...(isFeatureTree(defaults) ? defaults : {}), ...Object.fromEntries(normalized) };
}

function normalizeNode(node: { enabled?: unknown; features?: unknown }, defaults: Feature | undefined): Feature {
  if (!('enabled' in node)) return normalizeServerFeatures(node, defaults);
  if (node.enabled !== true) return false;
  return Object.keys(node).length === 1 ? true : normalizeServerFeatures(node.features, defaults);
}

function membersOf(node: unknown): [name: string, node: unknown][] {
  if (node === null || (typeof node === 'string' && node !== '')) throw new TypeError('Malformed feature tree');
  return Object.entries(node ?? {});
}

/** A later tree wins at every leaf; a flag replaces a group and a group a flag. */
export function mergeFeatureTrees(target: FeatureTree, ...sources: FeatureTree[]): FeatureTree {
  return sources.reduce(mergeOne, target);
}

function mergeOne(target: FeatureTree, source: FeatureTree): FeatureTree {
  assertIsDefined(source, 'override');
  const changes = Object.entries(source).map(([name, feature]) => {
    const current = featureAt(target, name);
    return [name, isFeatureTree(feature) ? mergeOne(isFeatureTree(current) ? current : {}, feature) : feature];
  });
  return { ...target, ...Object.fromEntries(changes) };
}

/** The dotted paths of all groups and of the flags that are on, depth first. */
export function listEnabledFeatures(tree: FeatureTree): string[] {
  return Object.entries(tree).flatMap(([name, feature]) => {
    if (isFeatureTree(feature)) return [name, ...listEnabledFeatures(feature).map((path) => `${name}.${path}`)];
    return feature === true ? [name] : [];
  });
}
