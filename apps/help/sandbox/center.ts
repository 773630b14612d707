/*
 * Answers the help center's requests from fixed contacts and from an article library that is
 * created anew for each request. Articles and the live chat page are open to visitors, while the
 * contact routes look at the user or at the products of the company that companyOf finds. HR
 * questions are the one part that keeps state: accepted ids are remembered in a shared book of the
 * world, and the question leaves as a message.
 */
import {
  area,
  forAnybody,
  forUser,
  refuse,
  type SandboxPublicRequest,
  type SandboxRequest,
} from '@vandrel/sandbox/area';
import { escape as escaped } from 'es-toolkit';
import type {
  HrQuestion,
  HrQuestionAnswer,
  PayrollSpecialist,
  PayrollSpecialists,
  SalesRepresentative,
  SupportContact,
} from '../src/records/center';
import { helpPaneIds, hrQuestionCategories, shortestHrQuestion } from '../src/records/codes';
import { ArticleLibrary } from './library';

/**
 * The address that receives HR questions. Nobody answers them in the sandbox, but its outbox shows
 * them.
 */
const hrExpertsEmail = 'hr-answers@example.com';

/**
 * The branches of the firm. Those of a few large clients have account managers, beside payroll
 * specialists.
 */
const branches = { usual: '0049', accountManagers: '0940' } as const;

/**
 * This contact and the next hold just the fields that differ between the two. specialistOf picks
 * one and adds the rest.
 */
const accountManager = {
  firstName: 'Imke',
  lastName: 'Vasquez',
  branchNbr: branches.accountManagers,
  phoneExt: '7',
  email: 'imke.vasquez@example.com',
};
const payrollSpecialist = {
  firstName: 'Desmond',
  lastName: 'Achterberg',
  branchNbr: branches.usual,
  phoneExt: '31',
  email: 'desmond.achterberg@example.com',
};

/**
 * The headcount decides who is shown: a company of 100 still gets the payroll specialist, one of
 * 101 the account manager. Both share a phone number, so the extension (31 or 7) tells them apart.
 */
const specialistOf = ({ company }: SandboxRequest): PayrollSpecialist => ({
  ...(company.headcount > 100 ? accountManager : payrollSpecialist),
  cltAcctNbr: company.clientId,
  showPayrollSupportInfo: true,
  phoneAreaCode: '614',
  phoneNbr: '5550142',
});

const representative: SalesRepresentative = {
  firstName: 'Lotte',
  lastName: 'Marchetti',
  phoneNbr: '6145550117',
  phoneExt: '204',
  email: 'lotte.marchetti@example.com',
};
const retirementTeam: SupportContact = {
  product: 'RETIREMENT',
  name: 'Retirement services',
  phone: '6145550163',
  email: 'retirement@example.com',
};

function takeHrQuestion({ world, user, company, body }: SandboxRequest): HrQuestionAnswer {
  const { category, question, requestId } = body as HrQuestion;
  // The body is cast, not checked, so a missing question becomes empty text here instead of
  // failing in trim. Trimming first keeps surrounding spaces from counting towards the shortest
  // length.
  const text = `${question ?? ''}`.trim();
  if (!hrQuestionCategories.includes(category) || text.length < shortestHrQuestion)
    return { statusCode: 400 };
  // The ids are looked up after the checks above, so a question refused with 400 leaves its id
  // unused and can be corrected and sent again under it.
  const receivedIds = world.sharedBook('hr-questions', () => new Set<string>());
  // A repeated id gets the same 200 as the first time, but no second message. Questions without an
  // id are never recorded, so each of them is sent.
  if (receivedIds.has(requestId)) return { statusCode: 200 };
  if (requestId) receivedIds.add(requestId);
  world.send({
    to: hrExpertsEmail,
    subject: `${category}: ${company.name}`,
    text: `${text}\n\n${user.firstName} ${user.lastName}, ${user.email}`,
  });
  return { statusCode: 200 };
}

/** Answers 401 to visitors, because most articles need a sign-in, and 404 to users. */
const refuseMissing = ({ user }: SandboxPublicRequest) => refuse(user ? 404 : 401);

/**
 * Builds a registry entry without files from a pane's name. The registry below makes one for each
 * value of helpPaneIds, keyed by that same name.
 */
const paneOf = (name: string) => ({ module: { name, files: [] }, templateUrl: '' });

/** The page of an outside chat service. It shows the form data that it received. */
const liveChat = forAnybody(async ({ request }) => {
  const formData = await request.formData();
  // Fields left empty are dropped. An uploaded file is an object and therefore always stays.
  const filledFields = [...formData].filter(([, value]) => value);
  // Names and values both come from the request and are escaped after conversion to text.
  // Otherwise a value such as <b> would become markup of the page.
  const lines = filledFields.map(
    ([name, value]) => `<dt>${escaped(name)}<dd>${escaped(`${value}`)}`,
  );
  const page = `<!doctype html><title>Live chat</title><h1>You’re next in line</h1><dl>${lines.join('')}</dl>`;
  return new Response(page, { headers: { 'content-type': 'text/html; charset=utf-8' } });
});

/**
 * Shared by both kinds of application below: the help center adds employees to these roles, HR
 * replies does not.
 */
const administrators = ['admin', 'supervisor', 'bookkeeper', 'advisor'] as const;

export const helpCenter = area('help-center', {
  // A clientid takes precedence: if no company has it, the result is undefined, even when a caid
  // was sent too. Without a clientid, the caid parameter comes before the one in the body.
  companyOf: ({ world, parameters: { clientid, caid }, body }) =>
    clientid === undefined ? (caid ?? body?.caid) : world.company(clientid, 'clientId')?.caid,
  sandboxOnly: [
    'summary',
    'changedOn',
    'payrollspecialist',
    'salesrepresentative',
    'supportcontacts',
  ],
  routes: {
    'GET /helpcenter-rem/categories': forAnybody((asked) => new ArticleLibrary(asked).categories),
    'GET /helpcenter-rem/articles': forAnybody((asked) =>
      new ArticleLibrary(asked).search(asked.parameters['search'] ?? ''),
    ),
    'GET /helpcenter-rem/articles/:id': forAnybody(
      (asked) => new ArticleLibrary(asked).article(asked.parameters['id']) ?? refuseMissing(asked),
    ),
    'GET /helpcenter-rem/guides/:id': forAnybody(
      (asked) => new ArticleLibrary(asked).guide(asked.parameters['id']) ?? refuseMissing(asked),
    ),

    'POST /sandbox/outside/live-chat': liveChat,

    'POST /helpcenter-rem/hrquestions': takeHrQuestion,
    'GET /helpcenter-rem/salesrepresentative': forUser(
      ({ user, parameters: { userguid, warid } }) =>
        userguid === user.guid && warid ? representative : {},
    ),
    'GET /helpcenter-rem/payrollspecialist': (asked): PayrollSpecialists => ({
      payrollSpecialistInfo:
        asked.company.products.includes('PAYROLL') && asked.user.kind !== 'employee'
          ? [specialistOf(asked)]
          : [],
    }),
    'GET /helpcenter-rem/supportcontacts': ({ company }): SupportContact[] =>
      company.products.includes('RETIREMENT') ? [retirementTeam] : [],
  },
  applications: [
    ...['HLP_CTR_ADM', 'HelpCenterAdmApp'].map((id) => ({
      id,
      name: 'Help center',
      es: 'Centro de ayuda',
      isHidden: true,
      icon: 'help',
      for: [...administrators, 'employee'] as const,
    })),
    // An application without a screen. Having it means that the company's HR questions are
    // answered.
    {
      id: 'HR_REPLIES',
      name: 'HR replies',
      es: 'Respuestas de RR. HH.',
      isHidden: true,
      for: administrators,
    },
  ],
  switches: ['LOGIN_ASSISTANT_TOGGLE'],
  // The payroll specialist route tests for the same product, but also gives employees an empty
  // list.
  configurations: ({ products }) => (products.includes('PAYROLL') ? ['AM_PRS_INFO'] : []),
  registry: {
    fabContexts: Object.fromEntries(Object.values(helpPaneIds).map((name) => [name, paneOf(name)])),
  },
});
