import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { useDrawer } from '../drawers/drawers';
import { drawTestDrawers } from '../drawers/fixture';
import { button } from '../fixtures/fixtures';
import { lazyScreen } from '../manifests/manifests';
import { PERSON_OVERVIEW_DRAWER, QelPersonBreadcrumb } from './person-breadcrumb';
import { addQuickSwitchItems, QelQuickSwitch } from './quick-switch';
import { QelComplexDrawerHeader, QelUnifiedHeader } from './unified-header';

const person = { ssoCaid: 'c', clientId: '7', workerId: '21', weid: 'W21' };

test('The user switches between a person’s drawers and returns to the overview', async () => {
  const track = vi.fn();
  function Overview() {
    return <QelUnifiedHeader titleKey={`Overview ${useDrawer()!.context.weid}`} />;
  }
  function Availability() {
    const { context } = useDrawer()!;
    return (
      <QelUnifiedHeader
        breadcrumb={
          <QelPersonBreadcrumb
            drawerContext={context}
            personName="Alvarez, Marisol"
            onClick={track}
          />
        }
        information={
          <QelQuickSwitch
            selectedItemId="AVAILABILITY"
            componentAccess={{ documents: true }}
            {...person}
          />
        }
      />
    );
  }
  const Documents = () => (
    <QelComplexDrawerHeader
      drawerId="documents"
      target="appDrawer"
      title="Documents"
      backText="Marisol"
    />
  );
  const { drawers } = await drawTestDrawers({
    screens: {
      [PERSON_OVERVIEW_DRAWER]: lazyScreen(async () => Overview),
      availability: lazyScreen(async () => Availability),
      documents: lazyScreen(async () => Documents),
    },
  });
  const own = ['Availability', 'Documents', 'Reviews', 'Elsewhere'];
  const remove = addQuickSwitchItems(
    { id: 'AVAILABILITY', text: 'Availability', drawerId: 'availability' },
    {
      id: 'DOCUMENTS',
      text: 'Documents',
      drawerId: 'documents',
      isAllowed: ({ documents }) => documents,
    },
    { id: 'REVIEWS', text: 'Reviews', drawerId: 'documents', isAllowed: ({ reviews }) => reviews },
    { id: 'ELSEWHERE', text: 'Elsewhere', drawerId: 'not in this deployment' },
  );
  onTestFinished(remove);
  const open = () => drawers.stacks.appDrawer.map(({ id }) => id);

  await drawers.openDrawer(PERSON_OVERVIEW_DRAWER, 'appDrawer', person);
  await drawers.pushDrawer('availability', 'appDrawer', { incomingDrawerContext: person });
  await button('Availability').click();
  // The menu can have more items, from applications that other tests on this page have opened.
  const items = page.getByRole('menuitem');
  expect(
    items.elements().flatMap(({ textContent }) => (own.includes(textContent) ? textContent : [])),
  ).toEqual(['Documents']);
  await items.getByText('Documents').last().click();
  await expect.element(page.getByRole('heading', { name: 'Documents' })).toBeVisible();
  expect(open()).toEqual([PERSON_OVERVIEW_DRAWER, 'documents']);
  expect(drawers.peek('appDrawer')?.context).toEqual(person);
  await page.getByRole('link', { name: 'Marisol' }).click();
  await expect.element(page.getByRole('heading', { name: 'Overview W21' })).toBeVisible();
  expect(open()).toEqual([PERSON_OVERVIEW_DRAWER]);

  await drawers.pushDrawer('availability', 'appDrawer', { incomingDrawerContext: person });
  await page.getByRole('link', { name: 'Alvarez, Marisol' }).click();
  await expect.poll(open).toEqual([PERSON_OVERVIEW_DRAWER]);
  expect(track).toHaveBeenCalledOnce();
  await button('Close').click();
  await expect.poll(open).toEqual([]);
});
