import {
  done,
  idsAsStrings,
  mapAnswer,
  optionalRecord,
  record,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { httpStatusOf } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { measured } from '@vandrel/framework/measured';
import { openOutside } from '@vandrel/framework/open-outside';
import { pageVariables } from '@vandrel/framework/page';
import { type CallDefinition, get, post, restService } from '@vandrel/framework/rest-service';
import { UrlMapper } from '@vandrel/framework/url-mapper';
import type { PersonKey } from '@vandrel/people/person';
import type {
  ExternalIds,
  OfferedTraining,
  Training,
  TrainingAssignment,
  TrainingAuthorities,
  Trainings,
  TrainingType,
} from '@vandrel/people/records';
import { personAddressParams } from '../data/people-service';

const company = '/lmsbridge-rem/companies/:caid';
const learner = `${company}/learners/:weid/trainings`;

const timed = { category: 'PeopleApp' };

/** Reads the trainings. Some services send them as a list, without the record around them. */
const trainings = <Given extends any[]>(
  row: CallDefinition<(...given: Given) => Promise<Trainings | Training>>,
) =>
  mapAnswer(rows(row), (found): Trainings => {
    const [first] = found;
    const isRecord = first !== undefined && !('id' in first);
    return isRecord ? first : { trainings: found as Training[] };
  });

const remote = restService(
  'tovlik.people.remote.url',
  {
    /** Cached for half an hour, because the learning system accepts only few requests. */
    own: trainings(
      get<Trainings | Training>()(`${company}/my-trainings`, {
        cache: 30 * 60_000,
        measure: ['Load [PeopleApp Trainings]', timed],
      }),
    ),
    ofLearner: trainings(get<Trainings | Training>()(learner)),
    authorities: optionalRecord(get<TrainingAuthorities>()(`${company}/authorities`)),
    ids: record(get<ExternalIds>()(`${company}/external-ids`, { cache: true })),
    offered: rows(
      get<OfferedTraining>()(`${company}/trainings?trainingType=:trainingType&search=:search`),
    ),
    assign: done(post<unknown, TrainingAssignment>()(learner)),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);

/** The external learning system. Requests go through a service of the firm. */
export class LearningService {
  ownTrainings(caid: string): Promise<Trainings> {
    return remote.own({ caid });
  }
  trainingsOf(person: PersonKey): Promise<Trainings> {
    return remote.ofLearner(personAddressParams(person));
  }
  async authoritiesIn(caid: string): Promise<TrainingAuthorities> {
    return (await remote.authorities({ caid })) ?? {};
  }
  search(caid: string, trainingType: TrainingType, search: string): Promise<OfferedTraining[]> {
    const ask = () => remote.offered({ caid, trainingType, search });
    return measured(`Search ${trainingType} [PeopleApp Trainings]`, timed, ask);
  }

  /**
   * Assigns a training only once, even if the response is lost or a colleague has just assigned it.
   */
  async assign(
    person: PersonKey,
    trainingType: TrainingType,
    { id: trainingId, title }: OfferedTraining,
  ): Promise<void> {
    const isAssigned = async () => {
      const { trainings: assigned } = await this.trainingsOf(person);
      return assigned?.some((one) => one.title === title && !one.completedDate) ?? false;
    };
    const send = () => remote.assign(personAddressParams(person), { trainingType, trainingId });
    await measured('Assign [PeopleApp Trainings]', timed, () =>
      new IdempotentRequest({ isShared: true }).send(send, isAssigned),
    );
  }

  /**
   * Returns the address of the learning system for this company, or `undefined` if the portal isn't
   * connected to it.
   */
  async addressFor(caid: string): Promise<string | undefined> {
    const base = pageVariables.get<string>('vandrelLmsBridgeUrl');
    if (!base) return undefined;
    const ids = await remote.ids({ caid });
    const { bridgeLms: subdomain, api: externalCaid } = ids.externalIds ?? {};
    if (!subdomain || !externalCaid) return undefined;
    return UrlMapper.buildUrl(base, { subdomain, caid: ids.caid ?? caid, externalCaid });
  }
}

export const learningService = (): LearningService => inject(LearningService);
export const openLearning = (address: string): void =>
  void openOutside(address).catch(() => undefined);

/**
 * Returns "busy" if the learning system has received too many requests. A retry then has to wait.
 */
export async function answerOrBusy<T>(answer: PromiseLike<T>): Promise<T | 'busy'> {
  try {
    return await answer;
  } catch (error) {
    if (httpStatusOf(error) !== 429) throw error;
    return 'busy';
  }
}
