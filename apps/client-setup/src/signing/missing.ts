import { inject } from '@vandrel/framework/injector';
import { joinNames, LocaleService } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { agreed } from '@vandrel/framework/notifications';
import { isPaperChecksOnly, type MissingDocumentKinds } from './envelopes';
import type { Key } from './texts/en';

/**
 * Explains what the company can't do without the missing documents, and asks whether to go on.
 * Resolves to true if the user agrees.
 */
export function agreedToPostponeDocuments(
  about: 'unchosen' | 'unsigned',
  missing: MissingDocumentKinds,
  signatory = '',
): Promise<boolean> {
  const { text } = inject(LocaleService);
  const key = (part: string) => `setup.documents.${about}.${part}` as Key;
  const kinds = (Object.keys(missing) as (keyof MissingDocumentKinds)[]).filter(
    (kind) => missing[kind],
  );
  const isChecksOnly = isPaperChecksOnly(missing);
  const question = key(isChecksOnly ? 'checks.text' : 'text');
  const sentences = [text(question, [signatory])];
  if (kinds.length > 0) {
    const consequences = kinds.map((kind) => text(`setup.documents.missing.${kind}` satisfies Key));
    sentences.push(text('setup.documents.missing', [joinNames(consequences)]));
  }
  const header = key(isChecksOnly ? 'checks' : 'title');
  const actions = [
    { actionId: 'cancelBtn', actionName: key('stay'), isDefault: false },
    { actionId: 'submitBtn', actionName: 'setup.documents.later', isDefault: true },
  ];
  const id = `vandrel.cso.productdoc.${about}Documents`;
  return agreed(new VandrelMessage(id, sentences.join(' '), 'WARNING', actions, header));
}
