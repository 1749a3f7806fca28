/*
 * Puts into translated words which entities a metric covers. Filters on the metric come first,
 * each giving its label and values; without them, the first filter of the matching data source
 * names the entity.
 */
import {
  type DataSourceDefinition,
  FilterOperation,
  type MetricDescriptor,
  type MetricFilter,
} from '#shared/contact-center/dashboard';

type Translate = (key: string) => string;

const labelOf = (entityName: string, translate: Translate) => translate(`RTD.ENTITY_NAME.${entityName.toUpperCase()}`);

function filterText({ type, entityName, value }: MetricFilter, translate: Translate): string {
  const isKnown = type === FilterOperation.IN || type === FilterOperation.EQ;
  // flat() wraps a single value and copies a list, so pop() leaves the filter's own array alone.
  // Of Sales, Billing and Support, pop() takes Support and the others become "Sales, Billing and
  // ".
  const values = isKnown ? [value].flat() : [];
  const last = values.pop();
  const others = values.length > 0 ? `${values.join(', ')} ${translate('RTD.COMMON.AND')} ` : '';
  return labelOf(entityName, translate) + (last === undefined ? '' : ` ${others}${last}`);
}

/** What a metric covers: "Queue Sales and Billing", or "All queues". */
export function entityText(
  metric: MetricDescriptor,
  dataSources: DataSourceDefinition[],
  translate: Translate,
): string {
  if (metric.filters?.length) return metric.filters.map((filter) => filterText(filter, translate)).join('; ');
  const all = translate('RTD.ENTITY_NAME.ALL');
  const entityName = dataSources.find(({ type }) => type === metric.dataSource.type)?.filters[0]?.entityName;
  return entityName ? `${all} ${labelOf(entityName, translate).toLocaleLowerCase()}s` : all;
}
