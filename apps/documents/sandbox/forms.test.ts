import { PDFDocument } from '@cantoo/pdf-lib';
import type { AppliedSignature } from '@vandrel/people/forms';
import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type {
  DocumentRecord,
  DocumentSigner,
  FilledForm,
  NewForm,
  SharedIndividualsRecord,
  WorkerDocumentRecord,
} from '../src/data/records';
import {
  confirmation,
  contentOf,
  firstOf,
  formDataOf,
  image,
  requestSender,
} from './request-sender';
import { sampleForms } from './sample-forms';

const as = requestSender(sandboxPerTest('admin'));

const ofForm = {
  baseName: 'Form',
  fileExtension: 'pdf',
  isFillable: true,
  isCompleted: false,
  securityGuids: [] as string[],
  documentSigners: [] as DocumentSigner[],
  customFieldIndicator: false,
  ackDaysUntilDue: null,
  startDate: null,
  endDate: null,
} as const;
const pdf = (content: BlobPart) => new File([content], 'Form.pdf', { type: 'application/pdf' });

async function fieldsIn(answer: Promise<Response>) {
  const response = await answer;
  const document = await PDFDocument.load(await response.arrayBuffer());
  return document.getForm();
}
const find = async (username: string, weid: string, name: string) => {
  const documents = await contentOf<WorkerDocumentRecord>(
    as(username)(`GET people/documents/A10071/${weid}`),
  );
  return documents.filter(({ baseName }) => baseName === name);
};
const read = (username: string, id: string) =>
  as(username)(`GET common/documents/contents/${id}?caid=A10071`);

/** Fills in a form as the page does: it enters values and sends the whole file. */
async function fillIn(
  username: string,
  weid: string,
  docId: string,
  entered: Readonly<Record<string, string>>,
) {
  const form = await fieldsIn(read(username, docId));
  for (const [name, text] of Object.entries(entered)) form.getTextField(name).setText(text);
  const metadata: FilledForm = {
    ...ofForm,
    docId,
    type: 'WORKER',
    caId: 'A10071',
    name: 'Form.pdf',
    category: 'FORMS',
    isFillingIn: true,
    isUpdate: false,
  };
  const file = pdf(await form.doc.save());
  return as(username)(
    `POST people/documents/contents/A10071/${weid}`,
    formDataOf({ metadata, file }),
  );
}
/** Returns the status of the response. */
async function sign(username: string, weid: string, id: string, order: 1 | 2 = 1) {
  const applied = await as(username)(`POST esign/apply/${id}?caid=A10071`, image);
  if (!applied.ok) return applied.status;
  const { claimTicket } = await firstOf<AppliedSignature>(Promise.resolve(applied));
  const confirmed = await as(username)(
    `POST esign/confirm/${id}/${claimTicket}?caid=A10071`,
    confirmation('A10071', weid, order),
  );
  return confirmed.status;
}

test('Filling in a form several times creates one copy, which can be signed once it is complete', async () => {
  const [form] = await find('employee', 'W1000', 'Work clothes');
  const own = `customfields/A10071/W1000?docId=${form!.id}`;
  const enter = (updatedDropdownEntityKey: string) =>
    as('employee')(`POST ${own}`, [{ entityKey: '101', updatedDropdownEntityKey }]);
  expect((await enter('101-M')).status).toBe(200);
  expect((await enter('101-XXL')).status).toBe(422);

  expect(await sign('employee', 'W1000', form!.id)).toBe(400);
  await fillIn('employee', 'W1000', form!.id, { 'name-on-the-apron': 'Marisól' });
  const copy = await firstOf(
    fillIn('employee', 'W1000', form!.id, { 'name-on-the-apron': 'Mari' }),
  );
  const copies = await find('employee', 'W1000', 'Work clothes');
  expect(copies).toHaveLength(1);
  expect(copies[0]).toMatchObject({ id: copy.id, isNeedsAttn: true });
  expect(await sign('employee', 'W1000', copy.id)).toBe(200);

  const fields = await fieldsIn(read('employee', copy.id));
  expect(fields.getTextField('full-name').getText()).toBe('Marisol Alvarez');
  expect(fields.getTextField('shirt-size').getText()).toBe('M');
  expect(fields.getTextField('name-on-the-apron').getText()).toBe('Mari');
  expect((await read('admin', copy.id)).status).toBe(200);
  expect((await read('bookkeeper', copy.id)).status).toBe(403);
});

/** Stores a form that two people sign. */
async function storeKeysForm(
  sharedWorkers: string[],
  secondSigner: Omit<DocumentSigner, 'signerOrder'>,
): Promise<DocumentRecord> {
  const metadata: Partial<NewForm> = {
    ...ofForm,
    type: 'COMPANY',
    name: 'Keys.pdf',
    category: 'FORMS',
    isFillingIn: false,
    isUpdate: false,
    sharedWorkers,
    documentSigners: [
      { signerOrder: 1, signerTypeId: 'WORKER_SIGNER' },
      { signerOrder: 2, ...secondSigner },
    ],
  };
  const file = pdf(await sampleForms.equipment('Keys'));
  return firstOf(
    as('admin')('POST company/documents/contents/A10071', formDataOf({ metadata, file })),
  );
}

test('An employee who also countersigns everyone’s form signs their own copy only once', async () => {
  const { id } = await storeKeysForm(['W1004'], {
    signerTypeId: 'STATIC_WEID_SIGNER',
    signerIdentifier: 'W1004',
  });
  const [copy] = await contentOf(fillIn('supervisor', 'W1004', id, { 'serial-number': '7' }));
  expect(await sign('supervisor', 'W1004', copy!.id)).toBe(200);
  expect(await find('supervisor', 'W1004', 'Keys')).toMatchObject([
    { id: copy!.id, isNeedsAttn: false },
  ]);
});

test('The second signer gets the copy after the first has signed, and can be replaced by a colleague', async () => {
  const form = await storeKeysForm(['W1000', 'W1004'], { signerTypeId: 'MANAGER_SIGNER' });
  const [copy] = await contentOf(fillIn('employee', 'W1000', form.id, { 'serial-number': '7' }));
  expect(await find('supervisor', 'W1004', 'Keys')).toMatchObject([{ id: form.id }]);
  expect(await sign('employee', 'W1000', copy!.id)).toBe(200);
  expect(await find('supervisor', 'W1004', 'Keys')).toMatchObject([
    { id: copy!.id, isNeedsAttn: true },
    { id: form.id },
  ]);

  const reassign = async (newWeid: string) => {
    const signatureAssignment = [{ whichSignatureOrder: 2, whichWorkerWeid: 'W1000', newWeid }];
    const change = { parentDocId: form.id, signatureAssignment };
    const answer = await as('admin')('POST esign/reassign/A10071', change);
    return answer.json();
  };
  expect(await reassign('W1000')).toEqual({ errors: [{ code: '400' }] });
  expect(await reassign('W1007')).toEqual({});
  expect(await sign('supervisor', 'W1004', copy!.id, 2)).toBe(403);
  expect(await sign('colleague', 'W1007', copy!.id, 2)).toBe(200);

  const { individuals = [] } = await firstOf<SharedIndividualsRecord>(
    as('admin')(`GET share/multiSign/A10071/${form.id}`),
  );
  expect(individuals).toMatchObject([
    { weid: 'W1000', additionalSigners: [{ weid: 'W1007', ackDate: expect.any(String) }] },
    { weid: 'W1004', additionalSigners: [{ weid: 'W1001' }] },
  ]);
  expect(individuals[1]!.additionalSigners![0]!.ackDate).toBeUndefined();
});

test('A changed form replaces the old one or is added beside it', async () => {
  const formIds = async () => {
    const found = await contentOf(
      as('admin')('GET company/documents/A10071?offset=0&limit=25&search=clothes'),
    );
    return found.map(({ id }) => id);
  };
  const [id] = (await formIds()) as [string];
  const sendForm = async ({ isUpdate }: { isUpdate: boolean }): Promise<DocumentRecord> => {
    const metadata = {
      ...ofForm,
      docId: id,
      type: 'COMPANY',
      name: 'Work clothes.pdf',
      category: 'FORMS',
      isFillingIn: false,
      isUpdate,
    };
    const file = pdf(await sampleForms.clothes('Work clothes'));
    return firstOf(
      as('admin')('POST company/documents/update/A10071', formDataOf({ metadata, file })),
    );
  };
  const updated = await sendForm({ isUpdate: true });
  expect(updated.id).toEqual(id);
  expect(await formIds()).toEqual([id]);

  const added = await sendForm({ isUpdate: false });
  expect(new Set(await formIds())).toEqual(new Set([id, added.id]));
});

test('A user without the right to see pay can’t choose a second signer for a form that shows it', async () => {
  const store = async (username: string, more: Partial<NewForm> = {}) => {
    const metadata: Partial<NewForm> = {
      ...ofForm,
      type: 'COMPANY',
      name: 'Raise.pdf',
      category: 'FORMS',
      isFillingIn: false,
      isUpdate: false,
      sharedWorkers: ['W1000'],
      ...more,
    };
    // The form contains the reader's pay.
    const file = pdf(await sampleForms.contract('Raise'));
    const address = more.isUpdate
      ? 'POST company/documents/update/A10071'
      : 'POST company/documents/contents/A10071';
    const answer = await as(username)(address, formDataOf({ metadata, file }));
    return {
      status: answer.status,
      id: answer.ok ? (await answer.json()).content[0].id : undefined,
    };
  };
  const worker: DocumentSigner = { signerOrder: 1, signerTypeId: 'WORKER_SIGNER' };
  const both: DocumentSigner[] = [
    worker,
    { signerOrder: 2, signerTypeId: 'STATIC_WEID_SIGNER', signerIdentifier: 'W1004' },
  ];
  expect((await store('supervisor', { documentSigners: both })).status).toBe(403);
  const { id: docId } = await store('admin', { documentSigners: [worker] });
  const change = { docId, isUpdate: true };
  expect((await store('supervisor', { ...change, documentSigners: both })).status).toBe(403);
  expect((await store('supervisor', { ...change, documentSigners: [worker] })).status).toBe(200);

  await store('admin', {
    ...change,
    documentSigners: [
      worker,
      { signerOrder: 2, signerTypeId: 'STATIC_WEID_SIGNER', signerIdentifier: 'W1001' },
    ],
  });
  const signatureAssignment = [
    { whichSignatureOrder: 2, whichWorkerWeid: 'W1000', newWeid: 'W1004' },
  ];
  const reassign = async (username: string) => {
    const signerChange = { parentDocId: docId, signatureAssignment };
    const answer = await as(username)('POST esign/reassign/A10071', signerChange);
    return answer.json();
  };
  expect(await reassign('supervisor')).toEqual({ errors: [{ code: '403' }] });
  expect(await reassign('admin')).toEqual({});
});
