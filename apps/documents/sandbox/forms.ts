import { fieldKinds } from '@vandrel/pdf/fields';
import type { Routes } from '@vandrel/sandbox/area';
import type { Bytes } from '@vandrel/sandbox/pdf';
import { difference, isEqual } from 'es-toolkit';
import type { CustomFieldUpdate, FilledForm, NewDocument, NewForm } from '../src/data/records';
import { factsOfFields } from '../src/forms/facts';
import { type AskedHere, answer, find, isTheirs, mayReadForm, notAllowed, type Place, refuse, sentIn } from './asked';
import { theirsIn } from './custom-fields';
import { fileOf } from './files';
import { fieldsIn } from './form-files';
import { type Kept, todayOf, workerRecordOf } from './kept';
import { permissionsOf } from './rights';
import { isSecondSigner } from './signers';
import { answerStored, type Contents, checkCategory, checkFile, checkSharing, contentsOf, given, storeFor } from './storing';

/** What is to be stored. What a form asks for follows from its file. */
export async function contentsIn(metadata: NewDocument | NewForm, file: File | undefined): Promise<Contents & Partial<Kept>> {
  const contents = await contentsOf(file, metadata.name);
  if (!('isFillable' in metadata)) return contents;
  const fields = await fieldsIn(contents.file as Bytes).catch(() => refuse(400, 'The form cannot be read.'));
  return {
    ...contents,
    ...given(metadata, 'documentSigners'),
    securityGuids: factsOfFields(fields).securityGuids,
    isFillable: true,
    classification: 'FILLABLEDOC',
    eSign: fields.some(({ type }) => type === fieldKinds.signature),
    workerEditableCustomFieldIndicator: theirsIn(fields).length > 0,
    ...(metadata.ackDaysUntilDue !== undefined && { ackDaysUntilDue: Number(metadata.ackDaysUntilDue) || undefined }),
  };
}

/**
 * Whoever signs second reads the whole form. So nobody makes one that asks for what they may not see of people, nor has one signed by
 * somebody else: what a colleague has put there stays.
 */
export function checkForm(place: Place, form: Partial<Kept>, former: Kept | undefined): void {
  const secondOf = ({ documentSigners = [] }: Partial<Kept>) => documentSigners.find(({ signerOrder }) => signerOrder === 2);
  const isAsBefore =
    former !== undefined &&
    difference(form.securityGuids ?? [], former.securityGuids ?? []).length === 0 &&
    isEqual(secondOf(form), secondOf(former));
  if (!isAsBefore && !mayReadForm(place, form)) notAllowed();
}

/** What its reader has entered. There is one copy, however often it comes. */
export async function storeFilled(asked: AskedHere, metadata: FilledForm, file: File | undefined): Promise<unknown> {
  const { user, book, world } = asked;
  const weid = user.weid!;
  const form = find(asked, metadata.docId);
  if (user.weid !== asked.parameters['weid'] || !isTheirs(asked, form)) return notAllowed();
  checkFile(file ?? refuse(400, 'There is no file.'), true);
  const { file: content } = await contentsOf(file, metadata.name);
  // Only now: the same may have come twice.
  const before = book.copyFor(weid, form) ?? form;
  if (!before.isFillable) return refuse(400, 'The document is no form.');
  const isTheirTurn = before.weId === undefined || before.weId === weid || isSecondSigner(before, weid);
  if (!isTheirTurn) return notAllowed();
  const own = before.weId ? before : book.giveCopy(form, book.newcomers.find(weid)!);
  const now = world.now().toISOString();
  Object.assign(own, { file: content, updatedOn: now, ...(!own.eSign && { ackDate: now }) } satisfies Partial<Kept>);
  return answer([workerRecordOf(own, weid, todayOf(world))]);
}

/** For addresses about what the reader of a form enters beside it. */
function aboutTheirs(handle: (asked: AskedHere, fields: ReturnType<typeof theirsIn>) => unknown) {
  return async (asked: AskedHere): Promise<unknown> => {
    const { user, parameters } = asked;
    const form = find(asked, parameters['docId'] ?? '');
    if (user.weid !== parameters['weid'] || !isTheirs(asked, form)) return notAllowed();
    const file = form.file && (await fileOf(form.file, form.baseName));
    return handle(asked, file && form.isFillable ? theirsIn(await fieldsIn(file)) : []);
  };
}

export const forms: Routes<'documents'> = {
  'POST /docmgmt/api/company/documents/update/:caid': async (asked) => {
    const { user, book, world } = asked;
    const { metadata, file } = await sentIn<NewForm>(asked);
    if (!permissionsOf(user).enabled) return notAllowed();
    const form = find(asked, metadata.docId ?? '');
    if (form.type !== 'COMPANY' || !form.isFillable) return refuse(400, 'The document is no form.');
    const { sharedGroups: groups = [], sharedWorkers: people } = form;
    const { category = form.category, sharedGroups = groups, sharedWorkers = people } = metadata;
    checkFile(file ?? refuse(400, 'There is no file.'), true);
    checkCategory(asked, 'COMPANY', category);
    checkSharing(asked, difference(sharedGroups, groups), difference(sharedWorkers, people));
    const contents = await contentsIn(metadata, file);
    checkForm(asked, contents, form);
    const stored = storeFor(asked, metadata.uploadId, () => {
      const settings = given(
        metadata,
        'startDate',
        'endDate',
        'onboarding',
        'myDocumentsHide',
        'notificationOverrides',
        'createdBySSOGuid',
      );
      const updatedOn = world.now().toISOString();
      const changes = { ...settings, ...contents, category, sharedGroups, sharedWorkers, updatedOn };
      return [metadata.isUpdate ? Object.assign(form, changes) : book.add({ ...form, ...changes, createdOn: updatedOn })];
    });
    return answerStored(stored, world);
  },

  'GET /docmgmt/api/customfields/:caid': ({ user, book }) => (permissionsOf(user).visible ? book.customFields.all : notAllowed()),
  'GET /docmgmt/api/customfields/:caid/:weid': aboutTheirs(({ book, parameters }, fields) =>
    book.customFields.of(parameters['weid']!, fields),
  ),
  'POST /docmgmt/api/customfields/:caid/:weid': aboutTheirs(({ book, parameters, body }, fields) => {
    const weid = parameters['weid']!;
    const fault = book.customFields.save(weid, fields, body as CustomFieldUpdate[]);
    return fault === undefined ? book.customFields.of(weid, fields) : refuse(422, `This can’t be entered: ${fault}`);
  }),
};
