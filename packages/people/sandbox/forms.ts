import { PDFDocument } from '@cantoo/pdf-lib';
import type { Day } from '@vandrel/core/day';
import { fieldKinds } from '@vandrel/pdf/fields';
import { formEngine } from '@vandrel/pdf/write';
import { type Routes, sandboxOnly } from '@vandrel/sandbox/area';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import {
  type Bytes,
  embedTypeface,
  paperHeight,
  paperMargin,
  paperWidth,
  savePdf,
  withSignature,
  writePdfText,
} from '@vandrel/sandbox/pdf';
import { SignatureTickets, signatureFault, signatureRecordFault } from '@vandrel/sandbox/signing';
import type { Person, World } from '@vandrel/sandbox/world';
import { pick } from 'es-toolkit';
import { guardedFieldRights } from '../src/codes/codes';
import type {
  FormAnswer,
  FormConfirmation,
  FormLanguage,
  FormToGenerate,
  GeneratedForm,
  SignatureImage,
  TemplateType,
} from '../src/forms/forms';
import { zipText } from './facts';
import { type FormFacts, formTexts } from './form-texts';
import { aboutPerson } from './personal';
import { type AreaRequest, isOwn, permissionsOf, readableText } from './rights';

interface Form extends GeneratedForm {
  /** The person for whom the form was made. */
  weid: string;
  /** The day from which the form is valid. */
  from: Day;
  templateType: TemplateType;
  file: Bytes;
}

class Forms {
  readonly signing = new SignatureTickets<Form, Form>();
  private readonly all = new Map<string, Form>();

  find = (id = ''): Form | undefined => this.all.get(id);
  signed = (weid: string, type: TemplateType, from?: Day): Form | undefined =>
    [...this.all.values()].find(
      (form) =>
        form.ackDate &&
        form.weid === weid &&
        form.templateType === type &&
        (from === undefined || form.from === from),
    );

  add(form: Omit<Form, 'docId'>): Form {
    const added = { ...form, docId: `form-${this.all.size + 1}` };
    this.all.set(added.docId, added);
    return added;
  }
}
export const formsOf = (world: World): Forms =>
  world.sharedBook('generated forms', () => new Forms());

const answer = <Content>(content: Content): FormAnswer<Content> => ({ content });
const recordOf = (form: Form): GeneratedForm => pick(form, ['docId', 'name', 'templateLanguage']);
const answerForm = (form: Form) =>
  answer({ ...recordOf(form), ...(form.ackDate && sandboxOnly({ ackDate: form.ackDate })) });
function refuse(status: number, description: string): never {
  throw Response.json({ errors: [{ description }] } satisfies FormAnswer<never>, { status });
}
const notAllowed = () => refuse(403, 'You have no right to this.');

/** Creates a form that contains the data about a person, for them to sign. */
async function fileFor(
  { book, company }: AreaRequest,
  person: Person,
  type: TemplateType,
  language: FormLanguage,
  from: Day,
): Promise<Bytes> {
  const texts = formTexts[language][type];
  const { home } = book.historyOf(person).valuesOn(book.today).addresses;
  const { firstName, lastName } = book.namesOn(person, book.today);
  const facts: FormFacts = {
    name: `${firstName} ${lastName}`,
    taxId: book.factsOf(person).taxId ?? '',
    address: [home?.addressLine1, home?.addressLine2].filter(Boolean).join(', '),
    city: [home?.city, home?.state, zipText(home?.postalCode)].filter(Boolean).join(' '),
    company: company.name,
    from: new Intl.DateTimeFormat(`${language}-US`, { dateStyle: 'long', timeZone: 'UTC' }).format(
      new Date(from),
    ),
  };
  const document = await PDFDocument.create();
  const font = await embedTypeface(document);
  writePdfText(
    document.addPage([paperWidth, paperHeight]),
    { title: texts.title, lines: texts.about },
    font,
  );
  const page = document.addPage([paperWidth, paperHeight]);
  writePdfText(
    page,
    {
      title: texts.title,
      lines: [
        ...texts.facts.map(([label, fact]) => `${label}: ${facts[fact]}`),
        '',
        ...texts.declared,
      ],
    },
    font,
  );
  page.drawText(texts.signature, { x: paperMargin, y: paperMargin, size: 10, font });
  const box = {
    page: 2,
    x: paperMargin,
    y: paperHeight - paperMargin - 76,
    width: 240,
    height: 60,
  };
  return formEngine.change(await savePdf(document), {
    add: [{ id: '', box, data: { type: fieldKinds.signature, elementId: 'signature' } }],
  });
}

/**
 * Returns whether the user may read a person's form. A tax form also requires the right to see the
 * tax id.
 */
function mayRead(asked: AreaRequest, person: Person, type: TemplateType): boolean {
  const { people, taxId } = permissionsOf(asked.user, asked.company);
  return (
    isOwn(asked, person) ||
    (people.visible === true && (type !== 'W4' || readableText(taxId, '1') === '1'))
  );
}

async function generate(asked: AreaRequest, person: Person, type: TemplateType): Promise<unknown> {
  const {
    templateType,
    templateLanguage = 'en',
    allowMerge,
    templateStartDate,
  } = asked.body as FormToGenerate;
  if (!mayRead(asked, person, type)) return notAllowed();
  if (templateType !== type || typeof allowMerge !== 'boolean')
    return refuse(400, 'There is no such form here.');
  if (!/^\d{4}-\d\d-\d\d$/.test(templateStartDate))
    return refuse(400, 'A form holds from a day on, such as 2026-03-05.');
  if (!Object.hasOwn(formTexts, templateLanguage))
    return refuse(400, 'The form is not there in this language.');
  const { weid } = person;
  const forms = formsOf(asked.world);
  const signedForm = forms.signed(weid, type, templateStartDate);
  if (signedForm) return answerForm(signedForm);
  const file = await fileFor(asked, person, type, templateLanguage, templateStartDate);
  const name = formTexts[templateLanguage][type].title;
  return answerForm(
    forms.add({ name, templateLanguage, templateType, weid, from: templateStartDate, file }),
  );
}

async function sign(
  { world, company }: AreaRequest,
  form: Form,
  picture: string,
  confirmed: FormConfirmation,
): Promise<Form> {
  const signedOn = world.now();
  const file = await withSignature(form.file, {
    picture,
    signer: confirmed.signerName,
    signedOn,
    order: 1,
  });
  Object.assign(form, { file, ackDate: signedOn.toISOString() });
  const { weid: weId, templateType, name: baseName, ackDate } = form;
  const { caId: _caId, weId: _weId, currentTemplateType: _type, ...record } = confirmed;
  // Adds the signed form to the person's documents.
  world.book('documents', company).add({
    type: 'WORKER',
    weId,
    baseName,
    fileExtension: 'pdf',
    file,
    category: 'PAY_AND_TAXES',
    createdOn: ackDate!,
    workerVisible: true,
    sharedWorkers: [],
    eSign: true,
    ackDate,
    signatureRecords: [{ ...record, signerOrder: 1 }],
    templateType,
    ...(templateType === 'W4' && { securityGuids: [guardedFieldRights.taxId] }),
  });
  return form;
}

const addressesByType = {
  DD: {
    path: 'party-rem',
    generate: 'generateDocument',
    sign: 'signDocument',
    confirm: 'confirmSignature',
  },
  W4: {
    path: 'partytax-rem',
    generate: 'generate-document',
    sign: 'sign-document',
    confirm: 'confirm-signature',
  },
} as const;

function routesOf(type: TemplateType): Routes<'people'> {
  const address = addressesByType[type];
  const ofPerson = `/${address.path}/companies/:caid/workers/:weid` as const;
  const ofForm = `${ofPerson}/documents/:documentId` as const;
  const aboutForm = (handle: (asked: AreaRequest, form: Form) => unknown) =>
    aboutPerson((asked, person) => {
      const form = formsOf(asked.world).find(asked.parameters['documentId']);
      if (!mayRead(asked, person, type)) return notAllowed();
      return form?.weid === person.weid && form.templateType === type
        ? handle(asked, form)
        : refuse(404, 'There is no such form.');
    });
  return {
    [`POST ${ofPerson}/${address.generate}`]: aboutPerson((asked, person) =>
      generate(asked, person, type),
    ),
    [`GET ${ofForm}`]: aboutForm((_, { file, name }) =>
      fileAnswer(file, 'application/pdf', 'inline', `${name}.pdf`),
    ),

    [`POST ${ofForm}/${address.sign}`]: aboutForm(async ({ world, user, body }, form) => {
      if (user.weid !== form.weid) return notAllowed();
      const fault = await signatureFault(body ?? {});
      return fault
        ? refuse(400, fault)
        : answer(formsOf(world).signing.apply(form, body as SignatureImage));
    }),
    [`PATCH ${ofForm}/${address.confirm}/:claimTicket`]: aboutForm(async (asked, form) => {
      const { signing } = formsOf(asked.world);
      const { claimTicket = '' } = asked.parameters;
      const confirmed = asked.body as FormConfirmation;
      if (asked.user.weid !== form.weid) return notAllowed();
      if (signing.find(claimTicket) !== form) return refuse(404, 'There is no such signature.');
      const fault = signatureRecordFault(confirmed);
      if (fault || confirmed.weId !== form.weid || confirmed.caId !== asked.company.caid)
        return refuse(400, fault ?? 'It is about somebody else.');
      return answerForm(
        await signing.confirm(claimTicket, (picture) => sign(asked, form, picture, confirmed)),
      );
    }),
  };
}

export const formRoutes: Routes<'people'> = { ...routesOf('DD'), ...routesOf('W4') };
