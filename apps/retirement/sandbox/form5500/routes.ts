import { forAnybody, type Routes, refuse } from '@vandrel/sandbox/area';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import { pdfFileOf, reportFormats } from '@vandrel/sandbox/files';
import { outsidePage } from '@vandrel/sandbox/outside-page';
import { refuseInfectedFile } from '@vandrel/sandbox/uploads';
import type { User } from '@vandrel/sandbox/world';
import { delay, isPlainObject } from 'es-toolkit';
import {
  type Filing,
  type FilingAnswers,
  type FilingAttachments,
  type FilingRecord,
  type Form8955,
  type FormPage,
  filingRels,
  type Submission,
} from '../../src/form5500/records';
import { type AreaRequest, answer, forEditors, forViewers, refuseWith } from '../asked';
import { accessOf, companyPathOf, link } from '../plans';
import { type FilingBook, filingsOf } from './filing';
import { printedReturn, printedSsaForm } from './printed';

const filings = '/retirement-rem/companies/:companyId/filings';
const one = `${filings}/:ffhId`;

function filingOf(filing: FilingBook, user: User): Filing {
  const { ffhId, year, formType, status, employer, firstFiling, filed, isClosed } = filing;
  const address = `${companyPathOf(employer.companyId)}/filings/${ffhId}`;
  const mayChange = accessOf(user) === 'change' && !isClosed;
  return {
    ffhId,
    filingYear: year,
    formType,
    status,
    postSsaWebInd: 'Y',
    ...(employer.company && { caseNumber: employer.planId }),
    ...(!isClosed && { dueDate: `${year + 1}-07-31` }),
    ...(firstFiling.planConversionDate && { planConversionDate: firstFiling.planConversionDate }),
    ...(filed && { submissionDate: filed.submissionDate, submissionId: filed.id }),
    links: [
      link(filingRels.form, address),
      link(filingRels.report, `${address}/report`),
      link(filingRels.form8955, `${address}/form8955`),
      ...(mayChange
        ? [
            link(filingRels.save, address),
            link(filingRels.submit, `${address}/submission`),
            link(filingRels.saveForm8955, `${address}/form8955`),
          ]
        : []),
    ],
  };
}

type Work = (filing: FilingBook, asked: AreaRequest) => unknown;
const about = (work: Work) => (asked: AreaRequest) => {
  const { world, employer, parameters } = asked;
  const filing = filingsOf(world, employer).find(({ ffhId }) => `${ffhId}` === parameters['ffhId']);
  return filing ? work(filing, asked) : refuse(404);
};
const reading = (work: Work) => forViewers(about(work));
/**
 * Before it is filed, the return changes with each payday and so reveals pay. Only users who may
 * see pay can open it.
 */
const readingReturn = (work: Work) =>
  reading((filing, asked) =>
    asked.seesPay || filing.isClosed ? work(filing, asked) : refuse(403),
  );
const saving = (work: Work) => forEditors(about(work));

const file = (content: Uint8Array, name: string) =>
  fileAnswer(content, reportFormats.PDF.type, 'attachment', name);
function ssaFormOf({ ssaForm, isClosed }: FilingBook): Form8955 {
  const openStatus = ssaForm.isSaved ? 'IN_PROGRESS' : 'NOT_STARTED';
  return { status: isClosed ? 'FILED' : openStatus, ...ssaForm.all };
}
const secondsToValidate = 2;

async function attach({ attachments }: FilingBook, { request }: AreaRequest) {
  const form = await request.formData();
  const sent = form.get('file');
  if (!(sent instanceof File)) return refuse(400, { reason: 'A form has a `file`.' });
  refuseInfectedFile(sent);
  const isTaken = attachments.add(sent.name, form.getAll('attachmentTypeCodes').map(String));
  return isTaken
    ? answer<FilingAttachments>(attachments.all)
    : refuseWith(['attachmentTypeCodes.Invalid']);
}

export const form5500Routes: Routes = {
  [`GET ${filings}`]: forViewers(({ world, employer, user }) =>
    answer(filingsOf(world, employer).map((filing) => filingOf(filing, user))),
  ),
  [`GET /retirement-rem/companies/:companyId/pooled-return`]: forViewers(
    async ({ employer, census }) => {
      const rows = [[employer.companyName, census.members.length]];
      return file(
        await pdfFileOf([
          { title: 'Return of the pooled plan', columns: ['Employer', 'People'], rows },
        ]),
        'pooled-return.pdf',
      );
    },
  ),

  [`GET ${one}`]: readingReturn(({ record }) => answer<FilingRecord>(record)),
  [`GET ${one}/pages`]: readingReturn(({ pages }) => answer<readonly FormPage[]>(pages)),
  [`GET ${one}/answers`]: readingReturn(({ allAnswers }) => answer<FilingAnswers>(allAnswers)),
  [`GET ${one}/attachments`]: readingReturn(({ attachments }) =>
    answer<FilingAttachments>(attachments.all),
  ),
  [`GET ${one}/report/:year`]: readingReturn(async (filing, { parameters }) =>
    parameters['year'] === `${filing.year}`
      ? file(await printedReturn(filing), `return-${filing.year}.pdf`)
      : refuse(404),
  ),

  [`POST ${one}/answers`]: saving((filing, { body }) => {
    const fault = filing.update(body ?? {});
    return fault ? refuse(400, { reason: fault }) : answer<FilingAnswers>(filing.allAnswers);
  }),
  [`POST ${one}/validation`]: saving(async (filing) => {
    await delay(secondsToValidate * 1000);
    return answer<FilingAnswers>(filing.allAnswers);
  }),
  [`POST ${one}/prerequisites`]: saving((filing, { body }) =>
    filing.answerPrerequisites(body ?? {})
      ? answer<FilingRecord>(filing.record)
      : refuseWith(['prerequisites.NotNull']),
  ),
  [`POST ${one}/warnings`]: saving((filing, { body }) => {
    if (!Array.isArray(body?.errorCodes)) return refuse(400, { reason: 'There are `errorCodes`.' });
    filing.dismiss(body.errorCodes);
    return answer<FilingAnswers>(filing.allAnswers);
  }),
  [`POST ${one}/attachments`]: saving(attach),
  [`POST ${one}/attachments/missing`]: saving(({ attachments }, { body }) =>
    attachments.explain(body?.reason)
      ? answer<FilingAttachments>(attachments.all)
      : refuseWith(['reason.EnumConstraint']),
  ),
  [`POST ${one}/attachments/:id/removal`]: saving(({ attachments }, { parameters }) => {
    attachments.remove(parameters['id']!);
    return answer<FilingAttachments>(attachments.all);
  }),

  [`POST ${one}/submission`]: forEditors(
    about((filing, { body }) => {
      const result = filing.submit(body ?? {});
      if (typeof result === 'string') return refuseWith([result]);
      const { id, submissionDate } = result;
      return answer<Submission>({ id, submissionDate });
    }),
  ),

  [`GET ${one}/form8955`]: reading((filing) => answer<Form8955>(ssaFormOf(filing))),
  [`GET ${one}/form8955/report`]: reading(async (filing, asked) =>
    file(await printedSsaForm(filing, asked), `form-8955-ssa-${filing.year}.pdf`),
  ),
  [`PATCH ${one}/form8955`]: saving((filing, { body }) => {
    const { fields = {}, people = [] } = body ?? {};
    if (!isPlainObject(fields) || !Array.isArray(people))
      return refuse(400, { reason: 'See `Form8955`.' });
    const codes = filing.changeSsaForm({ fields, people });
    return codes.length > 0 ? refuseWith(codes) : answer<Form8955>(ssaFormOf(filing));
  }),

  'GET /sandbox/outside/return-filing': forAnybody(() =>
    outsidePage('Filing of returns', '<p>Signers register here.</p>'),
  ),
  'GET /sandbox/outside/signer-help': forAnybody(() =>
    outsidePage('Help for signers', '<p>Ask here for another signer ID or PIN.</p>'),
  ),
};
