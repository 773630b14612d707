import './adding-controller.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { CategoryField } from '../categories/category-field';
import { defaultShareAllId } from '../data/codes';
import { drawerHeadProps } from '../parts/drawer-head';
import { canReachEverybody } from '../sharing/companies';
import { CompaniesField } from '../sharing/companies-field';
import { DueDaysField } from '../sharing/due-days-field';
import { NotificationFields } from '../sharing/notification-fields';
import { PeriodFields } from '../sharing/period-fields';
import { PlacementFields } from '../sharing/placement-fields';
import { RecipientsSetting } from '../sharing/recipients-setting';
import { Choices, Setting } from '../sharing/setting';
import { sharedWithNobody } from '../sharing/sharing';
import type { Key } from '../texts/en';
import { AddDocumentsController } from './add-documents-controller';
import { neverDirty } from './adding-controller';
import { PickedFilesSection } from './picked-files-section';

const upper = 'vandrel.app.docmanagement.addDocumentsDrawer';
const lower = 'vandrel.app.docmanagement.adddocumentsdrawer';
const ids = { drawer: upper, picker: `${lower}.docselector`, list: `${lower}.doclist` };

export const AddDocumentsDrawer = observer(function AddDocumentsDrawer() {
  const text = useText<Key>();
  const documents = useController(() => new AddDocumentsController());
  const { adding, pickedFiles, isForCompany, canSend, files } = documents;
  const form = `${adding.guard}-settings`;
  return (
    <DrawerFrame
      {...drawerHeadProps(upper, {
        title: 'documents.adding.title',
        subtitle: isForCompany && 'documents.adding.subtitle',
      })}
      actions={
        files.length > 0 && (
          <QelButton
            kind="primary"
            type="submit"
            form={form}
            text={documents.statementToShow ? 'qel.core.label.continue' : 'documents.adding.send'}
            disabled={!canSend && !pickedFiles.isRunning}
            loading={pickedFiles.isRunning}
            autoId={`${lower}.uploadButton`}
          />
        )
      }
    >
      <QelLoad load={adding.categories} header="documents.categoriesFailed">
        {() => (
          <QelForm
            id={form}
            isDirty={neverDirty}
            onSubmit={documents.send}
            className="documents-adding"
          >
            <PickedFilesSection
              pickedFiles={pickedFiles}
              companies={documents.companies}
              ids={ids}
              onPick={documents.pick}
            />
            {files.length > 0 && (
              <>
                <NewDocumentSettings documents={documents} />
                <p className="documents-hint">{text('documents.adding.disclaimer')}</p>
              </>
            )}
          </QelForm>
        )}
      </QelLoad>
    </DrawerFrame>
  );
});

const publishing = 'vandrel.app.docmanagement.drawers.setAndSaveDrawer';
/**
 * Returns the ids of the parts that both drawers have: the one that adds documents, and the one
 * that publishes a form.
 */
const sharedIds = (isForm: boolean) => {
  const [sharing, rest] = isForm ? [publishing, publishing] : [upper, lower];
  return {
    companies: `${rest}.${isForm ? 'clientSelector' : 'clientselector'}`,
    category: `${rest}.categoryselector`,
    dates: `${rest}.datesettings`,
    choice: `${sharing}.shareDocuments`,
    menu: isForm ? `${publishing}.shareDocuments.menu` : upper,
  };
};

/** The settings for new documents: their readers, their category, and what they ask for. */
export const NewDocumentSettings = observer(function NewDocumentSettings({
  documents,
}: {
  documents: AddDocumentsController;
}) {
  const {
    adding,
    settings,
    partners,
    companies,
    isForCompany,
    areSeveral,
    hasPlacement,
    hasNotification,
    isReadOnly,
    change,
  } = documents;
  const [own] = companies;
  const isForm = documents.form !== undefined;
  const ids = sharedIds(isForm);
  return (
    <>
      {isForCompany && partners.value && partners.value.companies.length > 1 && own && (
        <CompaniesField
          companies={partners.value.companies}
          ownCaid={own.caid}
          value={settings.otherCaids}
          isReadOnly={isReadOnly}
          isForm={isForm}
          autoId={ids.companies}
          onChange={documents.chooseOtherCompanies}
        />
      )}
      <CategoryField
        categories={documents.categories}
        value={adding.category}
        isReadOnly={isReadOnly && adding.waitingItems.length === 0}
        autoId={ids.category}
        onChange={documents.chooseCategory}
      />
      {isForCompany && (
        <>
          {(!isForm || documents.canBeDue) && (
            <RequiredAction documents={documents} isReadOnly={isReadOnly} />
          )}
          {hasPlacement && (
            <PlacementFields
              value={documents.placement}
              notForNewWorkers={settings.asks === 'NONE' && 'documents.placement.asksNothing'}
              isReadOnly={isReadOnly}
              onChange={(placement) => change({ placement })}
            />
          )}
          {areSeveral ? (
            <Setting title="documents.sharing.title" isReadOnly={isReadOnly}>
              <Choices
                value={settings.sharing.everyoneGroupId ? 'ALL' : 'NONE'}
                options={[
                  {
                    value: 'NONE',
                    text: 'documents.sharing.none',
                    autoId: `${ids.choice}.none.radioButton`,
                  },
                  {
                    value: 'ALL',
                    text: 'documents.sharing.all',
                    autoId: `${ids.choice}.all.radioButton`,
                  },
                ]}
                onChange={(choice) => {
                  const everyoneGroupId = choice === 'ALL' ? defaultShareAllId : undefined;
                  change({ sharing: { ...sharedWithNobody, everyoneGroupId } });
                }}
              />
            </Setting>
          ) : (
            <RecipientsSetting
              recipients={documents.recipients}
              value={settings.sharing}
              canReachEverybody={own !== undefined && canReachEverybody(own.caid)}
              isForNewWorkers={hasPlacement}
              isReadOnly={isReadOnly}
              autoId={ids.menu}
              onChange={(sharing) => change({ sharing })}
            />
          )}
          {hasNotification && (
            <NotificationFields
              value={settings.notification}
              isReadOnly={isReadOnly}
              onChange={(notification) => change({ notification })}
            />
          )}
        </>
      )}
      <PeriodFields
        start={settings.start}
        end={settings.end}
        isReadOnly={isReadOnly}
        autoId={ids.dates}
        onChange={change}
      />
    </>
  );
});

/** What readers have to do, and by when. A form itself defines what to do. */
const RequiredAction = observer(function RequiredAction({
  documents,
  isReadOnly,
}: {
  documents: AddDocumentsController;
  isReadOnly: boolean;
}) {
  const text = useText<Key>();
  const { settings, canBeDue, canBeSigned, hasPlacement, placement, change } = documents;
  const idOf = (part: string) => `${upper}.eSignature.${part}`;
  const isForm = settings.asks === 'FORM';
  const option = settings.asks === 'E_SIGNATURE' ? 'requireESignature' : 'requireAcknowledgement';
  return (
    <Setting
      title={isForm ? 'documents.publish.due' : 'documents.asking.title'}
      required={!isForm}
      isReadOnly={isReadOnly}
    >
      {!isForm && (
        <Choices
          value={settings.asks}
          options={[
            {
              value: 'NONE',
              text: 'documents.asking.NONE',
              disabledReason:
                hasPlacement && placement.onboarding && 'documents.asking.forNewWorkers',
              autoId: idOf('noRequirement.radioButton'),
            },
            {
              value: 'E_SIGNATURE',
              text: 'documents.asking.E_SIGNATURE',
              disabledReason: !canBeSigned && 'documents.asking.onlyPdf',
              autoId: idOf('requireESignature.radioButton'),
            },
            {
              value: 'ACKNOWLEDGE',
              text: 'documents.asking.ACKNOWLEDGE',
              autoId: idOf('requireAcknowledgement.radioButton'),
            },
          ]}
          onChange={(asks) => change({ asks })}
        />
      )}
      {canBeDue && documents.isSignedByTwo && <small>{text('documents.publish.dueForBoth')}</small>}
      {canBeDue && (
        <DueDaysField
          value={settings.daysUntilDue}
          disabled={isReadOnly}
          autoId={isForm ? `${publishing}.daysUntilDue.input` : idOf(`${option}.daysUntilDue`)}
          onChange={(daysUntilDue) => change({ daysUntilDue })}
        />
      )}
    </Setting>
  );
});
