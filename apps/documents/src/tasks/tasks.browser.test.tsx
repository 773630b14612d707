import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { confirmation, contentOf, image, requestSender } from '../../sandbox/request-sender';
import type { AppliedSignature, DocumentRecord } from '../data/records';
import { manifest } from '../manifest';

const row = (name: string) => page.getByRole('listitem').filter({ hasText: name });
/** Returns the requests that complete a task. */
const completionsSentWith = (fetch: Awaited<ReturnType<typeof openApplication>>['fetch']) =>
  fetch.mock.calls.filter(([address]) => `${address}`.endsWith('/complete'));
const caid = 'A10071';
const weid = 'W1031';

test('A task with documents is completed when the last document is uploaded', async () => {
  const visitor = await openApplication(manifest, 'ONBOARDING', 'starter');
  const ask = requestSender(visitor)('starter');
  /** Returns the id of the employee's own copy. */
  const assign = async (name: string) => {
    const documents = await contentOf(
      ask(`GET people/documents/onboarding/${caid}/${weid}?taskId=${weid}-6`),
    );
    const { id } = documents.find(({ baseName }) => baseName === name)!;
    const [copy] = await contentOf(ask(`GET share/update/onboarding/${caid}/${id}/${weid}`));
    return copy!.id;
  };
  const handbook = await assign('Employee handbook');
  const agreement = await assign('Confidentiality agreement');
  await ask(`POST common/documents/metadata/${handbook}?caid=${caid}`, {
    type: 'WORKER',
    ackDate: new Date().toISOString(),
  });

  await button('Start Documents from your company').click();
  await expect.element(row('Employee handbook')).toHaveTextContent('Done');
  await button('Upload Your food handler card').click();
  await page.getByLabelText('Files to add').upload([new File(['A card'], 'Card.png')]);
  await button('Upload').last().click();
  await expect.element(row('Your food handler card')).toHaveTextContent('Done');
  expect(completionsSentWith(visitor.fetch)).toEqual([]);

  const [ticket] = await contentOf<AppliedSignature>(
    ask(`POST esign/apply/${agreement}?caid=${caid}`, image),
  );
  await ask(
    `POST esign/confirm/${agreement}/${ticket!.claimTicket}?caid=${caid}`,
    confirmation(caid, weid),
  );
  // The response is lost, but the list has to show the completed task.
  visitor.loseNextAnswer('/complete', 504);
  await button('Close').click();
  await button('Start Documents from your company').click();
  await expect
    .element(page.getByText('You’ve done everything these documents ask for.').first())
    .toBeVisible();
  await button('Close').click();
  await expect.element(button('View Documents from your company')).toBeVisible();
});

test('A document request without any details still waits for its file', async () => {
  const { alter, fetch } = await openApplication(manifest, 'ONBOARDING', 'starter');
  const asRequests = (answer: { content: Partial<DocumentRecord>[] }) => {
    answer.content = answer.content
      .filter(({ companyDocumentRequest, isRequest }) => companyDocumentRequest || isRequest)
      .map(({ companyDocumentRequest: _company, reqPending: _open, ...document }) => ({
        ...document,
        isRequest: true,
      }));
  };
  alter('documents/onboarding', asRequests);
  alter('share/update/onboarding', asRequests);
  await button('Start Documents from your company').click();
  await button('Upload Your food handler card').click();
  await expect.element(page.getByLabelText('Files to add')).toBeVisible();
  expect(completionsSentWith(fetch)).toEqual([]);
});

test.each([
  ['isn’t completed if a document is missing', 1, false],
  ['is completed if all are signed, even if the PEO has more documents than others', 3, true],
])('A task with documents from a PEO %s', async (_what, count, isCompleted) => {
  const { alter, fetch } = await openApplication(manifest, 'ONBOARDING', 'hygienist');
  alter('onboarding/peo', (answer) => {
    const [first] = answer.content;
    answer.content = Array.from({ length: count }, (_, index) => ({
      ...first,
      id: `${first.id}-${index}`,
      ackDate: '2026-03-05T14:00:00.000Z',
    }));
  });
  await button('Start Documents from your PEO').click();
  await expect.element(row('Employment contract').first()).toHaveTextContent('Done');
  const warning = page.getByText('Some documents are missing');
  expect(warning.elements()).toHaveLength(isCompleted ? 0 : 1);
  expect(completionsSentWith(fetch)).toHaveLength(isCompleted ? 1 : 0);
});

test.each([
  ['says nothing of somebody', {}, false],
  ['has not finished entering them', { content: ['PARTIAL_WORKER'] }, true],
])(
  'If the company %s, the employee’s form is kept for later: %s',
  async (_what, body, isForLater) => {
    const { alter, conditions } = await openApplication(manifest, 'ONBOARDING', 'starter');
    conditions.add({ address: 'payableStatus', body });
    alter('documents/onboarding', ({ content }) => {
      content[0].workerEditableCustomFieldIndicator = true;
      delete content[0].ackDate;
    });
    await button('Start Documents from your company').click();
    await expect.element(page.getByText('Your documents', { exact: true })).toBeVisible();
    expect(page.getByText('For later').elements()).toHaveLength(isForLater ? 1 : 0);
  },
);
