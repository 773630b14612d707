import { attributeLists, numberedIds, type OtherForm, usualForms } from '@vandrel/sandbox/other-forms';
import { mapValues } from 'es-toolkit';

/** Some have what they answer under `items`, others beside the messages. */
const itemsElsewhere: OtherForm = (answer) => {
  const { items, ...around } = answer as { items?: object };
  return items ? { ...items, ...around } : { items: answer };
};
/** The company itself, in place of the list of clients that it begins. */
const oneClient: OtherForm = (answer) => {
  const { clients } = answer as { clients: { legalName: string }[] };
  const { legalName: companyName, ...others } = clients[0]!;
  return { content: { companyName, ...others } };
};

/** By the address that is asked. The first one counts. */
const forms: readonly (readonly [address: RegExp, form: OtherForm])[] = [
  // Contracts within a plain record.
  [/\/client-tax\//, (answer, address) => mapValues(answer as object, (one) => attributeLists(one, address))],
  [/^GET .*\/clientdemographics$/, oneClient],
  [/^(POST|PUT) .*\/(organizations|locations)(\/[^/]+)?$|^GET .*\/organizations\/[^/]+$|^POST .*\/laborassignments$/, itemsElsewhere],
  [/\/(deliverypackages|clientaccountaddresses)|\/(organizations|locations)\//, numberedIds],
];

export const companyForms: OtherForm = (answer, address) => {
  if (answer === undefined || answer instanceof Response) return answer;
  const [, form = usualForms] = forms.find(([asked]) => asked.test(address)) ?? [];
  return form(answer, address);
};
