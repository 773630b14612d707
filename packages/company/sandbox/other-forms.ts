import {
  type AnswerReshaper,
  reshapeByDefault,
  reshapeInTurn,
  reshapeToAttributeLists,
} from '@vandrel/sandbox/other-forms';
import { cloneDeepWith, mapValues } from 'es-toolkit';

/** Some services send the content under `items`, others next to the messages. */
const withMovedItems: AnswerReshaper = (answer) => {
  const { items, ...around } = answer as { items?: object };
  return items ? { ...items, ...around } : { items: answer };
};
/** Returns the company itself instead of a list of clients. */
const oneClient: AnswerReshaper = (answer) => {
  const { clients } = answer as { clients: { legalName: string }[] };
  const { legalName: companyName, ...others } = clients[0]!;
  return { content: { companyName, ...others } };
};

/** Sends worker ids as records, statuses as numbers, and the type of a unit as a record. */
const withRecords: AnswerReshaper = (answer) =>
  cloneDeepWith(answer, (value, name, holder) => {
    if (name === 'workerID' && typeof value !== 'object') return { entityKey: value };
    if (name === 'employmentStatusType')
      return value.id === 'ACTIVE' ? { id: 1, name: 'Active' } : { id: 2, name: 'Inactive' };
    return name === 'type' && holder && 'parent' in holder ? { name: value } : undefined;
  });

/** The other format for each address. The first match is used. */
const forms: readonly (readonly [address: RegExp, form: AnswerReshaper])[] = [
  // Contracts inside a plain record.
  [
    /\/client-tax\//,
    (answer, address) =>
      mapValues(answer as object, (one) => reshapeToAttributeLists(one, address)),
  ],
  [/^GET .*\/clientdemographics$/, oneClient],
  [
    /^(POST|PUT) .*\/(organizations|locations)(\/[^/]+)?$|^GET .*\/organizations\/[^/]+$|^POST .*\/laborassignments$/,
    reshapeInTurn(withRecords, withMovedItems),
  ],
  [/\/(deliverypackages|clientaccountaddresses)|\/(organizations|locations)\//, withRecords],
];

export const companyAnswerForms: AnswerReshaper = (answer, address) => {
  const [, reshape = reshapeByDefault] = forms.find(([pattern]) => pattern.test(address)) ?? [];
  return reshape(answer, address);
};
