import { type AnswerReshaper, reshapeByDefault, reshapeInTurn, reshapeToAttributeLists } from '@vandrel/sandbox/other-forms';
import { cloneDeepWith, mapValues } from 'es-toolkit';

/** Some have what they answer under `items`, others beside the messages. */
const itemsElsewhere: AnswerReshaper = (answer) => {
  const { items, ...around } = answer as { items?: object };
  return items ? { ...items, ...around } : { items: answer };
};
/** The company itself, in place of the list of clients that it begins. */
const oneClient: AnswerReshaper = (answer) => {
  const { clients } = answer as { clients: { legalName: string }[] };
  const { legalName: companyName, ...others } = clients[0]!;
  return { content: { companyName, ...others } };
};

/** People with their whole ids, their status by a number, and the level of a unit as a record. */
const wholeIds: AnswerReshaper = (answer) =>
  cloneDeepWith(answer, (value, name, holder) => {
    if (name === 'workerID' && typeof value !== 'object') return { entityKey: value };
    if (name === 'employmentStatusType') return value.id === 'ACTIVE' ? { id: 1, name: 'Active' } : { id: 2, name: 'Inactive' };
    return name === 'type' && holder && 'parent' in holder ? { name: value } : undefined;
  });

/** By the address that is asked. The first one counts. */
const forms: readonly (readonly [address: RegExp, form: AnswerReshaper])[] = [
  // Contracts within a plain record.
  [/\/client-tax\//, (answer, address) => mapValues(answer as object, (one) => reshapeToAttributeLists(one, address))],
  [/^GET .*\/clientdemographics$/, oneClient],
  [
    /^(POST|PUT) .*\/(organizations|locations)(\/[^/]+)?$|^GET .*\/organizations\/[^/]+$|^POST .*\/laborassignments$/,
    reshapeInTurn(wholeIds, itemsElsewhere),
  ],
  [/\/(deliverypackages|clientaccountaddresses)|\/(organizations|locations)\//, wholeIds],
];

export const companyAnswerForms: AnswerReshaper = (answer, address) => {
  const [, form = reshapeByDefault] = forms.find(([asked]) => asked.test(address)) ?? [];
  return form(answer, address);
};
