/*
 * Shows a header in a page, with a back link, and in drawers. Importing the module registers the
 * quick switch items and the drawers, and the buttons then open a drawer by its id. These ids have
 * to agree between the switch items, the manifests and the calls of openDrawer.
 */
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerArea } from '@vandrel/framework/kit/drawer-area';
import { QelPersonBreadcrumb } from '@vandrel/framework/kit/person-breadcrumb';
import { addQuickSwitchItems, QelQuickSwitch } from '@vandrel/framework/kit/quick-switch';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { addManifests, lazyScreen } from '@vandrel/framework/manifests';
import type { Page } from '../page';

const actions = (
  <>
    <QelButton icon="quon-i-people-people-01" text="Add payees" />
    <QelButton kind="primary" text="Review and submit" />
  </>
);

/**
 * The breadcrumb and the quick switch both get this object, so they refer to the same person.
 */
const person = { ssoCaid: '1', clientId: '2', workerId: '3', weid: '4' };
// Runs once, when the module is imported. Each id is also what the matching drawer passes as
// selectedItemId, and each drawerId is a key of the manifests below.
addQuickSwitchItems(
  { id: 'availability', text: 'Availability', drawerId: 'gallery.availability' },
  { id: 'documents', text: 'Documents', drawerId: 'gallery.documents' },
);

/**
 * The outer call fixes which item is selected, and the function it returns is the component that
 * the loader resolves to.
 */
const personDrawer = (id: string) => () => (
  <QelUnifiedHeader
    breadcrumb={<QelPersonBreadcrumb drawerContext={person} personName="Alvarez, Marisol" />}
    information={<QelQuickSwitch selectedItemId={id} componentAccess={{}} {...person} />}
  />
);
addManifests({
  drawers: {
    'gallery.availability': lazyScreen(async () => personDrawer('availability')),
    'gallery.documents': lazyScreen(async () => personDrawer('documents')),
    'gallery.comments': lazyScreen(async () => () => (
      <QelUnifiedHeader titleKey="Comments" information="Q3 review" />
    )),
  },
});

export const page: Page = {
  states: {
    'In a page': () => (
      <QelUnifiedHeader
        className="zrt-flex"
        titleKey="Payroll for Dec 7 – Dec 20"
        information="Check date Wednesday, December 30 · submit by Monday 5:00 pm"
        actions={actions}
      />
    ),
    'With a back link and a border': () => (
      <QelUnifiedHeader
        className="zrt-flex"
        bordered
        titleKey="Q3 review"
        breadcrumb={<BackLink text="Performance" onClick={() => undefined} />}
      />
    ),
    'In a drawer': () => (
      <>
        <QelButton text="Open comments" onClick={() => openDrawer('gallery.comments', {})} />
        <QelButton
          text="Open a person’s drawer"
          onClick={() => openDrawer('gallery.availability', {})}
        />
        <DrawerArea />
      </>
    ),
  },
};
