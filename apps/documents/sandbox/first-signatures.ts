import { type Bytes, withSignature } from '@vandrel/sandbox/pdf';
import type { Person } from '@vandrel/sandbox/world';
import type { SignatureRecord } from '../src/data/records';
import type { DocumentBook } from './book';
import { fileOf } from './files';
import { withFilledFields } from './form-files';
import type { KeptDocument } from './kept-document';
import { personalValues } from './personal-values';
import { ackSignersOf } from './signers';

/** The number of people who have signed a form that also needs a second signature. */
const signedCount = 30;
/** The number of these copies that both people have signed. */
const completeCount = 8;
/** The number of these copies that have no second signer. */
const unassignedCount = 2;

const lengthOfHour = 3_600_000;

export const sampleSignaturePicture =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAPAAAABQAQMAAAAdh2o/AAAABlBMVEX///8UHloREl/nAAAAAXRSTlMAQObYZgAAAcdJREFUeNrtljtu3DAQhn+CBbvwAoZ5jRQKeKUt14C9IpAD5EIuBGyx1yDgQqVYspA5ifjQSrJFBzAMFzYLYTCfhvMUKeB7fcbioYolmRpW1NWw/mNr+MRdDY+shpnDG7iatq3jaloQb2BTryneg2//A4vd7G6mBwVwcv96C2gPtNdwG+DAiYykES1ZFkUPndvcAPcykNVEjMgLmsWIfwInZYUj054DD8orR090IUozdgS0Nux5hBwcWm34c4AaPNKMHQEVAPLg1BVRUAfdZSxHQFswWosx2QMgPKA6IADCAcpEMc2YS4I0wH0S85vML3A2max1FzfHCncAJT/Z9xQVYLMumUgPPFiwIVVkxr+STjbAnQW/lKr3gHhMuDcRHxeY9Sg6djH4cQMcHPjvLXbRpOBzwRdE3THpCp43X5uUN4ctPsz4bsq74PMKT2G0uSxLnEPLHUN4idmQ8eKzmrC8OpwKKM0GN3MftgdJxI9rhxssxtTQZgdvHG5w5eRi5+rn/1FY2RomqmBBNdwS0bjnW1G2TdPycl+ax6E3m5vlapoHeXFxRDgu8u7XLsuZUtYwh/oKnNJfLP9KdfbZvO1ux09f8b/hL1DuRifOQZFYAAAAAElFTkSuQmCC';

function recordOf(
  { baseName }: Pick<KeptDocument, 'baseName'>,
  { firstName, lastName, email }: Person,
  signerOrder: 1 | 2,
  signedOn: string,
): SignatureRecord {
  return {
    signedDocName: `${baseName}.pdf`,
    signedDocType: 'PDF',
    signedDocNumPages: 1,
    signerName: `${firstName} ${lastName}`,
    signerEmail: email,
    signatureInitiatedDateTime: signedOn,
    signatureAppliedDateTime: signedOn,
    signatureConfirmedDateTime: signedOn,
    signerOrder,
  };
}

export function signedLetter(
  baseName: string,
  signer: Person,
  signedOn: Date,
): Partial<KeptDocument> {
  const ackDate = signedOn.toISOString();
  const { signerName, ...record } = recordOf({ baseName }, signer, 1, ackDate);
  const file = async () =>
    withSignature(await fileOf('letter', baseName), {
      picture: sampleSignaturePicture,
      signer: signerName,
      signedOn,
      order: 1,
    });
  return { file, eSign: true, ackDate, signatureRecords: [{ signerName, ...record }] };
}

export function addSampleSignatures(book: DocumentBook, document: KeptDocument): void {
  const { world, company } = book;
  const managers = company.people.filter(({ job }) => /manager/i.test(job)).slice(0, 4);
  const readers = book.readersOf(document).slice(0, signedCount);
  for (const [index, reader] of readers.entries()) {
    const copy = book.giveCopy(document, reader);
    const otherManagers = managers.filter((manager) => manager !== reader);
    const isAssigned = index < signedCount - unassignedCount;
    const manager = isAssigned ? otherManagers[index % 3] : undefined;
    copy.ackSigners = ackSignersOf(reader.weid, manager?.weid);
    const second = index < completeCount ? manager : undefined;
    const signedOn = new Date(world.now().getTime() - (index + 1) * lengthOfHour);
    const ackDate = signedOn.toISOString();
    const signers = second ? [reader, second] : [reader];
    const signatureRecords = signers.map((signer) =>
      recordOf(document, signer, signer === reader ? 1 : 2, ackDate),
    );
    const values = personalValues(world, company, reader);
    const file = async (): Promise<Bytes> => {
      const form = await fileOf(document.file!, document.baseName);
      let signed = await withFilledFields(form, ({ smartFieldId, name }) =>
        smartFieldId ? values[smartFieldId] : name && `ID ${7100 + index}`,
      );
      for (const { signerName, signerOrder } of signatureRecords)
        signed = await withSignature(signed, {
          picture: sampleSignaturePicture,
          signer: signerName,
          signedOn,
          order: signerOrder,
        });
      return signed;
    };
    Object.assign(copy, {
      file,
      ackDate,
      updatedOn: ackDate,
      signatureRecords,
    } satisfies Partial<KeptDocument>);
  }
}
