/*
 * Defines each figure a dashboard can show, together with how it is measured. One table feeds both
 * the catalogue and the measuring, so an entry added there appears in both. To answer a metric,
 * its type is looked up, the center's queues and logged-on agents are narrowed by the filters, and
 * the entry measures what remains. Timestamps leave as text and the other figures as numbers.
 */
import {
  type DataSourceDefinition,
  FilterEntity,
  MetricDataType,
  type MetricDto,
  MetricPeriod,
} from '#shared/contact-center/dashboard';
import type { Agent } from '../center/agent';
import type { Center } from '../center/center';
import { type Queue, serviceLevelPercent } from '../center/queue';

interface DataSource {
  name: string;
  dataType: MetricDataType;
  period: MetricPeriod;
  entity: FilterEntity;
  /** A duration is in seconds. */
  measure(scope: { queues: Queue[]; agents: Agent[] }): number;
}

const { INTEGER, FLOAT, TIMESTAMP } = MetricDataType;

/**
 * Only the start of the job title counts: "Support Agent" is in Customer care, but "Head of
 * Support" is in Sales, as is anyone without a title.
 */
export const teamOf = ({ person }: Agent) => (person.jobTitle?.startsWith('Support') ? 'Customer care' : 'Sales');

const callsOf = (queues: Queue[]) => queues.filter(({ type }) => type === 'Voice');

/**
 * Sums one of the day's figures over the voice queues in scope.
 */
type Total = (figure: keyof Queue['today']) => number;

/** Of the day's calls. */
const today = (name: string, dataType: MetricDataType, measure: (total: Total) => number): DataSource => ({
  name,
  dataType,
  period: MetricPeriod.TODAY,
  entity: FilterEntity.QUEUE,
  // With no calls yet a ratio is 0 / 0, which is NaN, and the fallback makes it 0. Rates come from
  // the sums, not from an average of each queue's rate: 1 abandoned and 3 answered give 100 * 1 /
  // 4 = 25.
  measure: ({ queues }) =>
    measure((figure) => callsOf(queues).reduce((sum, queue) => sum + queue.today[figure], 0)) || 0,
});

const live = (name: string, dataType: MetricDataType, entity: FilterEntity, measure: DataSource['measure']) => ({
  name,
  dataType,
  period: MetricPeriod.LIVE,
  entity,
  measure,
});

/**
 * The keys are the types that clients ask for. Checking with "satisfies" keeps them as literal
 * names, from which DataSourceType is derived.
 */
const dataSources = {
  serviceLevel: {
    name: 'Service Level',
    dataType: FLOAT,
    period: MetricPeriod.TODAY,
    entity: FilterEntity.QUEUE,
    measure: ({ queues }) => serviceLevelPercent(queues),
  },
  abandonRate: today('Abandon Rate', FLOAT, (of) => (100 * of('abandoned')) / (of('answered') + of('abandoned'))),
  abandonCalls: today('Abandoned Calls', INTEGER, (of) => of('abandoned')),
  answeredCalls: today('Answered Calls', INTEGER, (of) => of('answered')),
  avgHandleTime: today('Avg. Handle Time', TIMESTAMP, (of) => (of('talkSeconds') + of('holdSeconds')) / of('answered')),
  avgTalkTime: today('Avg. Talk Time', TIMESTAMP, (of) => of('talkSeconds') / of('answered')),
  avgWaitTime: today('Avg. Wait Time', TIMESTAMP, (of) => of('waitSeconds') / of('answered')),
  waitingCalls: live('Calls Waiting', INTEGER, FilterEntity.QUEUE, ({ queues }) =>
    callsOf(queues).reduce((sum, { waiting }) => sum + waiting.length, 0),
  ),
  longestWaitTime: live('Longest Wait Time', TIMESTAMP, FilterEntity.QUEUE, ({ queues }) =>
    Math.max(0, ...queues.map(({ longestWaitSeconds }) => longestWaitSeconds)),
  ),
  agentsLoggedIn: live('Agents Logged In', INTEGER, FilterEntity.TEAM, ({ agents }) => agents.length),
  agentsAvailable: live(
    'Agents Available',
    INTEGER,
    FilterEntity.TEAM,
    ({ agents }) => agents.filter(({ isAvailable }) => isAvailable).length,
  ),
} satisfies Record<string, DataSource>;

export type DataSourceType = keyof typeof dataSources;
export const dataSourceTypes = Object.keys(dataSources) as DataSourceType[];

export const dataSourceCatalogue: DataSourceDefinition[] = dataSourceTypes.map((type) => {
  const { name, dataType, period, entity } = dataSources[type];
  return { type, version: 1, name, dataType, periods: [{ type: period }], filters: [{ entityName: entity }] };
});

/**
 * Rounds down to whole seconds and doesn't wrap the hours: 3725 gives "01:02:05", and 360000 gives
 * "100:00:00".
 */
function asDuration(seconds: number): string {
  const fields = [seconds / 3600, (seconds / 60) % 60, seconds % 60];
  return fields.map((field) => String(Math.floor(field)).padStart(2, '0')).join(':');
}

/** Measures the center, but for what a control has set. */
export class Metrics {
  /**
   * A value set here takes the place of the measured one, whatever the filters say. Zero counts as
   * set; only deleting the entry brings the measuring back.
   */
  readonly fixed = new Map<DataSourceType, number>();

  constructor(private readonly center: Center) {}

  /** Undefined for a data source that doesn't exist. */
  valueOf({ type: wanted, filters }: MetricDto): number | string | undefined {
    // Searching the list of known types narrows the string and keeps inherited names such as
    // "toString" from being taken for a data source.
    const type = dataSourceTypes.find((known) => known === wanted);
    if (!type) return undefined;
    // A filter for another entity has no say, and one without names lets everything pass. Where
    // several filters name the same entity, a name must pass them all. So a queue filter of
    // "Sales" narrows the queues and leaves the agents as they are.
    const passes = (entity: FilterEntity, name: string) =>
      filters.every(({ entityName, value }) => {
        const names = [value].flat();
        return entityName !== entity || names.length === 0 || names.includes(name);
      });
    const { measure, dataType } = dataSources[type];
    const value =
      this.fixed.get(type) ??
      measure({
        queues: this.center.queues.filter(({ name }) => passes(FilterEntity.QUEUE, name)),
        agents: this.center.agents.filter((agent) => agent.isLoggedOn && passes(FilterEntity.TEAM, teamOf(agent))),
      });
    return dataType === TIMESTAMP ? asDuration(value) : value;
  }
}
