import { PDFDocument, PDFName, PDFRawStream } from '@cantoo/pdf-lib';
import type { AppliedSignature } from '@vandrel/people/forms';
import type { WorkerTask } from '@vandrel/people/records';
import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { WorkerDocumentRecord } from '../src/data/records';
import {
  confirmation,
  contentOf,
  firstOf,
  image,
  requestSender,
  signature,
} from './request-sender';

const sandbox = sandboxPerTest('admin');
const as = requestSender(sandbox);

async function picturesIn(answer: Response): Promise<number[]> {
  const document = await PDFDocument.load(await answer.arrayBuffer());
  return document.getPages().map(({ node }) => {
    const all = node.Resources()?.lookup(PDFName.of('XObject')) as any;
    const streams = (all?.values() ?? []).map((ref: any) => document.context.lookup(ref));
    return streams.filter(
      (one: any) =>
        one instanceof PDFRawStream && one.dict.get(PDFName.of('Subtype')) === PDFName.of('Image'),
    ).length;
  });
}

const ofEmployee = 'people/documents/A10071/W1000';
const find = async (username: string, path: string, name: string) => {
  const documents = await contentOf<WorkerDocumentRecord>(as(username)(`GET ${path}`));
  return documents.find(({ baseName }) => baseName === name)!;
};

test('Applying a signature signs nothing yet, and confirming it several times signs the document once', async () => {
  const { id } = await find('employee', ofEmployee, 'Confidentiality agreement');
  const [first] = await contentOf<AppliedSignature>(
    as('employee')(`POST esign/apply/${id}?caid=A10071`, image),
  );
  expect((await find('employee', ofEmployee, 'Confidentiality agreement')).ackDate).toBeUndefined();

  const confirm = (
    username: string,
    { claimTicket, signedDocId }: AppliedSignature,
    weid = 'W1000',
  ) =>
    as(username)(
      `POST esign/confirm/${signedDocId ?? id}/${claimTicket}?caid=A10071`,
      confirmation('A10071', weid),
    );
  expect((await confirm('colleague', first!, 'W1007')).status).toBe(404);
  const confirmByEmployee = () => firstOf<WorkerDocumentRecord>(confirm('employee', first!));
  const [signedDocument, atTheSameTime] = await Promise.all([
    confirmByEmployee(),
    confirmByEmployee(),
  ]);
  expect(signedDocument).toMatchObject({
    id: first!.signedDocId,
    weId: 'W1000',
    isNeedsAttn: false,
  });
  expect(signedDocument.signatureRecords).toHaveLength(1);
  expect(atTheSameTime).toEqual(signedDocument);
  expect(await confirmByEmployee()).toEqual(signedDocument);

  // The file has no signature field, so the signature gets an extra page.
  const signed = `esign/contents/${first!.claimTicket}/${first!.signedDocId}?caid=A10071&weid=W1000`;
  expect(await picturesIn(await as('employee')(`GET ${signed}`))).toEqual([0, 1]);
  const report = await as('admin')(`GET esign/report/${first!.signedDocId}?caid=A10071&weid=W1000`);
  expect(report.headers.get('content-type')).toBe('application/pdf');
});

test('A document deleted before its signature is confirmed stays unsigned', async () => {
  const { id } = await find('employee', ofEmployee, 'Confidentiality agreement');
  const [ticket] = await contentOf<AppliedSignature>(
    as('employee')(`POST esign/apply/${id}?caid=A10071`, image),
  );
  await as('admin')(`DELETE common/documents/${id}?caid=A10071`);
  const confirmed = as('employee')(
    `POST esign/confirm/${id}/${ticket!.claimTicket}?caid=A10071`,
    confirmation('A10071', 'W1000'),
  );
  expect((await confirmed).status).toBe(410);
  expect(await find('employee', ofEmployee, 'Confidentiality agreement')).toBeUndefined();
});

test('A new employee’s task closes only when all of its forms and documents are signed', async () => {
  const ask = (address: string, sent?: object) => sandbox.ask('hygienist', address, sent);
  /** For services that send one record instead of a list. */
  const recordOf = async (address: string, sent?: object) => {
    const answer = await ask(address, sent);
    const { content } = await answer.json();
    return content;
  };
  const tasks: WorkerTask[] = await recordOf(
    'GET /workertasks-rem/companies/A10150/worker-tasks?weid=W1032',
  );
  const complete = async (type: string) => {
    const { id } = tasks.find(({ taskType }) => taskType === type)!;
    const answer = await ask(`PATCH /workertasks-rem/companies/A10150/worker-tasks/${id}/complete`);
    return answer.status;
  };

  const ofTaxes = '/partytax-rem/companies/A10150/workers/W1032';
  const generate = (templateLanguage: string) => {
    const wanted = {
      templateType: 'W4',
      templateLanguage,
      allowMerge: false,
      templateStartDate: '2026-03-19',
    };
    return recordOf(`POST ${ofTaxes}/generate-document`, wanted);
  };
  await generate('en');
  const form = await generate('es');
  expect(form.name).toContain('Formulario W-4');
  const { claimTicket } = await recordOf(
    `POST ${ofTaxes}/documents/${form.docId}/sign-document`,
    image,
  );
  expect(await complete('GENERATE_FT_ESIGN')).toBe(409);
  const formConfirmation = {
    caId: 'A10150',
    weId: 'W1032',
    currentTemplateType: 'W4',
    ...signature,
  };
  const confirm = async () => {
    const address = `${ofTaxes}/documents/${form.docId}/confirm-signature/${claimTicket}`;
    const answer = await ask(`PATCH ${address}`, formConfirmation);
    return answer.json();
  };
  expect(await confirm()).toEqual(await confirm());
  expect(await generate('en')).toMatchObject({ docId: form.docId, ackDate: expect.any(String) });
  expect(await picturesIn(await ask(`GET ${ofTaxes}/documents/${form.docId}`))).toEqual([0, 1]);
  expect(await complete('GENERATE_FT_ESIGN')).toBe(200);
  expect(await contentOf(as('hygienist')('GET people/documents/A10150/W1032'))).toHaveLength(1);

  const templates = () =>
    contentOf<WorkerDocumentRecord>(
      as('hygienist')('GET people/documents/onboarding/peo/A10150/W1032'),
    );
  const [contract, notice] = (await templates()) as [WorkerDocumentRecord, WorkerDocumentRecord];
  const start = ({ id }: WorkerDocumentRecord) =>
    as('hygienist')(
      `POST people/documents/A10150/W1032/fromTemplate/${id}?esign=true&prefill=true`,
    );
  expect((await start(notice)).status).toBe(409);
  const own = await firstOf(start(contract));
  const ticket = await firstOf<AppliedSignature>(
    as('hygienist')(`POST esign/apply/${own.id}?caid=A10150`, image),
  );
  const signed = await as('hygienist')(
    `POST esign/confirmV2/${own.id}/${ticket.claimTicket}?caid=A10150`,
    confirmation('A10150', 'W1032'),
  );
  expect((await signed.json()).content).toMatchObject({
    id: own.id,
    templateType: 'PEO_CONTRACT',
  });
  expect(await complete('PEO_DOCUMENTS')).toBe(409);
  const copy = await firstOf(start(notice));
  await as('hygienist')(`POST common/documents/metadata/${copy.id}?caid=A10150`, {
    type: 'WORKER',
    ackDate: '2026-03-05T14:00:00.000Z',
  });
  expect((await templates()).every(({ ackDate }) => ackDate)).toBe(true);
  expect(await complete('PEO_DOCUMENTS')).toBe(200);
});
