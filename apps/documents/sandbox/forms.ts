import { fieldKinds } from '@vandrel/pdf/fields';
import type { Routes } from '@vandrel/sandbox/area';
import type { Bytes } from '@vandrel/sandbox/pdf';
import { difference, isEqual } from 'es-toolkit';
import type { CustomFieldUpdate, FilledForm, NewDocument, NewForm } from '../src/data/records';
import { factsOfFields } from '../src/forms/facts';
import {
  type AreaRequest,
  answer,
  isOwnDocument,
  mayReadForm,
  notAllowed,
  type RequestContext,
  refuse,
  requireDocument,
  sentPartsOf,
} from './asked';
import { readerFieldsIn } from './custom-fields';
import { fileOf } from './files';
import { fieldsIn } from './form-files';
import { type KeptDocument, todayOf, workerRecordOf } from './kept-document';
import { permissionsOf } from './rights';
import { isSecondSigner } from './signers';
import {
  answerStored,
  type Contents,
  checkCategory,
  checkFile,
  checkSharing,
  contentsOf,
  pickNonNull,
  storeFor,
} from './storing';

/**
 * Returns what is stored for a new document. What a form asks of its readers is derived from the
 * fields in its file.
 */
export async function contentsIn(
  metadata: NewDocument | NewForm,
  file: File | undefined,
): Promise<Contents & Partial<KeptDocument>> {
  const contents = await contentsOf(file, metadata.name);
  if (!('isFillable' in metadata)) return contents;
  const fields = await fieldsIn(contents.file as Bytes).catch(() =>
    refuse(400, 'The form cannot be read.'),
  );
  return {
    ...contents,
    ...pickNonNull(metadata, 'documentSigners'),
    securityGuids: factsOfFields(fields).securityGuids,
    isFillable: true,
    classification: 'FILLABLEDOC',
    eSign: fields.some(({ type }) => type === fieldKinds.signature),
    workerEditableCustomFieldIndicator: readerFieldsIn(fields).length > 0,
    ...(metadata.ackDaysUntilDue !== undefined && {
      ackDaysUntilDue: Number(metadata.ackDaysUntilDue) || undefined,
    }),
  };
}

/**
 * Refuses a form with personal data that the user may not see themselves. A second signer reads the
 * whole form, and the user could name themselves. Fields and signers that a colleague has chosen
 * may stay.
 */
export function checkForm(
  place: RequestContext,
  form: Partial<KeptDocument>,
  former: KeptDocument | undefined,
): void {
  const secondOf = ({ documentSigners = [] }: Partial<KeptDocument>) =>
    documentSigners.find(({ signerOrder }) => signerOrder === 2);
  const hasNothingNew =
    former !== undefined &&
    difference(form.securityGuids ?? [], former.securityGuids ?? []).length === 0 &&
    isEqual(secondOf(form), secondOf(former));
  if (!hasNothingNew && !mayReadForm(place, form)) notAllowed();
}

/**
 * Stores the form that a reader has filled in. Each reader has one copy, even if the form is sent
 * several times.
 */
export async function storeFilled(
  asked: AreaRequest,
  metadata: FilledForm,
  file: File | undefined,
): Promise<unknown> {
  const { user, book, world } = asked;
  const weid = user.weid!;
  const form = requireDocument(asked, metadata.docId);
  if (user.weid !== asked.parameters['weid'] || !isOwnDocument(asked, form)) return notAllowed();
  checkFile(file ?? refuse(400, 'There is no file.'), { isToBeSigned: true });
  const { file: content } = await contentsOf(file, metadata.name);
  // This has to follow the reading of the file, as the same form may have been sent twice and
  // stored meanwhile.
  const current = book.copyFor(weid, form) ?? form;
  if (!current.isFillable) return refuse(400, 'The document is no form.');
  const isTheirTurn =
    current.weId === undefined || current.weId === weid || isSecondSigner(current, weid);
  if (!isTheirTurn) return notAllowed();
  const own = current.weId ? current : book.giveCopy(form, book.newcomers.find(weid)!);
  const now = world.now().toISOString();
  Object.assign(own, {
    file: content,
    updatedOn: now,
    ...(!own.eSign && { ackDate: now }),
  } satisfies Partial<KeptDocument>);
  return answer([workerRecordOf(own, weid, todayOf(world))]);
}

/** Wraps the handlers for custom fields that the reader of a form fills in. */
function aboutReaderFields(
  handle: (asked: AreaRequest, fields: ReturnType<typeof readerFieldsIn>) => unknown,
) {
  return async (asked: AreaRequest): Promise<unknown> => {
    const { user, parameters } = asked;
    const form = requireDocument(asked, parameters['docId'] ?? '');
    if (user.weid !== parameters['weid'] || !isOwnDocument(asked, form)) return notAllowed();
    if (!form.file || !form.isFillable) return handle(asked, []);
    const file = await fileOf(form.file, form.baseName);
    const fields = await fieldsIn(file);
    return handle(asked, readerFieldsIn(fields));
  };
}

export const formRoutes: Routes<'documents'> = {
  'POST /docmgmt/api/company/documents/update/:caid': async (asked) => {
    const { user, book, world } = asked;
    const { metadata, file } = await sentPartsOf<NewForm>(asked);
    if (!permissionsOf(user).enabled) return notAllowed();
    const form = requireDocument(asked, metadata.docId ?? '');
    if (form.type !== 'COMPANY' || !form.isFillable) return refuse(400, 'The document is no form.');
    const { sharedGroups: groups = [], sharedWorkers: people } = form;
    const { category = form.category, sharedGroups = groups, sharedWorkers = people } = metadata;
    checkFile(file ?? refuse(400, 'There is no file.'), { isToBeSigned: true });
    checkCategory(asked, 'COMPANY', category);
    checkSharing(asked, difference(sharedGroups, groups), difference(sharedWorkers, people));
    const contents = await contentsIn(metadata, file);
    checkForm(asked, contents, form);
    const storedForms = storeFor(asked, metadata.uploadId, () => {
      const settings = pickNonNull(
        metadata,
        'startDate',
        'endDate',
        'onboarding',
        'myDocumentsHide',
        'notificationOverrides',
        'createdBySSOGuid',
      );
      const updatedOn = world.now().toISOString();
      const changes = {
        ...settings,
        ...contents,
        category,
        sharedGroups,
        sharedWorkers,
        updatedOn,
      };
      if (metadata.isUpdate) return [Object.assign(form, changes)];
      return [book.add({ ...form, ...changes, createdOn: updatedOn })];
    });
    return answerStored(storedForms, world);
  },

  'GET /docmgmt/api/customfields/:caid': ({ user, book }) =>
    permissionsOf(user).visible ? book.customFields.customFields : notAllowed(),
  'GET /docmgmt/api/customfields/:caid/:weid': aboutReaderFields(({ book, parameters }, fields) =>
    book.customFields.valuesOf(parameters['weid']!, fields),
  ),
  'POST /docmgmt/api/customfields/:caid/:weid': aboutReaderFields(
    ({ book, parameters, body }, fields) => {
      const weid = parameters['weid']!;
      const fault = book.customFields.save(weid, fields, body as CustomFieldUpdate[]);
      return fault === undefined
        ? book.customFields.valuesOf(weid, fields)
        : refuse(422, `This can’t be entered: ${fault}`);
    },
  ),
};
