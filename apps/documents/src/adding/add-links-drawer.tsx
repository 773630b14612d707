import './adding-controller.css';
import type { BatchEntry } from '@vandrel/framework/batch';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { useCompany } from '@vandrel/framework/place';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { observer } from 'mobx-react-lite';
import { CategoryField, CategoryGone } from '../categories/category-field';
import { longestName } from '../data/name';
import type { StoreResult } from '../data/storing';
import { drawerHeadProps } from '../parts/drawer-head';
import { canReachEverybody } from '../sharing/companies';
import { PeriodFields } from '../sharing/period-fields';
import { RecipientsSetting } from '../sharing/recipients-setting';
import type { Key } from '../texts/en';
import { AddLinksController, type NewLink } from './add-links-controller';
import { neverDirty } from './adding-controller';
import { LinkAddressField } from './link-address-field';
import { fileFailureTextOf } from './picked-file-list';

const autoId = 'vandrel.app.docmanagement.addweblinkdrawer';

export const AddLinksDrawer = observer(function AddLinksDrawer() {
  const text = useText<Key>();
  const company = useCompany();
  const links = useController(() => new AddLinksController());
  const { adding, settings, isForCompany, canSend, change } = links;
  const { entries, hasBegun, batch } = adding;
  const form = `${adding.guard}-settings`;
  return (
    <DrawerFrame
      {...drawerHeadProps(autoId, {
        title: 'documents.link.title',
        subtitle: isForCompany && 'documents.link.subtitle',
      })}
      actions={
        <QelButton
          kind="primary"
          type="submit"
          form={form}
          text="qel.core.label.save"
          disabled={!canSend && !batch.isRunning}
          loading={batch.isRunning}
          autoId={`${autoId}.uploadButton`}
        />
      }
    >
      <QelLoad load={adding.categories} header="documents.categoriesFailed">
        {() => (
          <QelForm
            id={form}
            isDirty={neverDirty}
            onSubmit={links.send}
            className="documents-adding"
          >
            {adding.isCategoryGone && (
              <CategoryGone autoId={`${autoId}.nonExistingCategoryAlert`} />
            )}
            <ul className="documents-files" data-vndlautoid={`${autoId}.list`}>
              {entries.map((entry, index) => (
                <li key={entry.item.uploadId} data-vndlautoid={`${autoId}.list.item.${index}`}>
                  <LinkRow links={links} entry={entry} autoId={`${autoId}.list.item.${index}`} />
                </li>
              ))}
            </ul>
            <QelButton
              size="small"
              icon="cross-plus"
              text="documents.link.add"
              disabled={hasBegun}
              autoId={`${autoId}.list.addmore`}
              onClick={links.add}
            />
            {entries.length > 0 && (
              <CategoryField
                categories={(adding.categories.value ?? []).filter(
                  ({ isCategoryRestrictedByAccess }) => !isCategoryRestrictedByAccess,
                )}
                value={adding.category}
                isReadOnly={hasBegun && adding.waitingItems.length === 0}
                autoId={`${autoId}.categoryselector`}
                onChange={adding.chooseCategory}
              />
            )}
            {isForCompany && (
              <RecipientsSetting
                recipients={links.recipients}
                value={settings.sharing}
                canReachEverybody={canReachEverybody(company.caid)}
                isReadOnly={hasBegun}
                autoId={`${autoId}.sharemenu`}
                onChange={(sharing) => change({ sharing })}
              />
            )}
            <PeriodFields
              start={settings.start}
              end={settings.end}
              isReadOnly={hasBegun}
              autoId={`${autoId}.datesettings`}
              onChange={change}
            />
            <p className="documents-hint">{text('documents.adding.disclaimer')}</p>
          </QelForm>
        )}
      </QelLoad>
    </DrawerFrame>
  );
});

interface LinkRowProps {
  links: AddLinksController;
  entry: BatchEntry<NewLink, StoreResult>;
  autoId: string;
}

const LinkRow = observer(function LinkRow({ links: { adding }, entry, autoId: id }: LinkRowProps) {
  const text = useText<Key>();
  const { item: link, state } = entry;
  const hasFailed = adding.failedEntries.includes(entry);
  const isEditable = adding.waitingItems.includes(link);
  const remove = (
    <IconButton
      icon="cross-close"
      label={
        link.isBlank ? text('documents.link.remove') : text('documents.file.remove', link.name)
      }
      data-vndlautoid={`${id}.delete`}
      onClick={() => void adding.leaveOut(link)}
    />
  );
  const statusText = (): Key => {
    if (hasFailed) return fileFailureTextOf(entry);
    return state === 'sending' ? 'documents.file.sending' : 'documents.file.stored';
  };
  if (!isEditable)
    return (
      <div className="documents-link">
        {state === 'sending' ? (
          <ZrtBusyIndicator busy data-vndlautoid={`${id}.spinner`} />
        ) : (
          <QelIcon name="link-out" autoId={`${id}.icon`} />
        )}
        <div>
          <strong data-vndlautoid={`${id}.status.url`}>{link.name}</strong>
          <p role={hasFailed ? 'alert' : 'status'} data-vndlautoid={`${id}.status.text`}>
            {text(statusText())}
          </p>
        </div>
        {hasFailed && (
          <>
            <span data-vndlautoid={`${id}.weblinkActionContainer`}>
              <QelButton
                kind="tertiary"
                size="small"
                text="qel.core.label.retry"
                autoId={`${id}.weblinkRetryButton`}
                onClick={() => void adding.send([link])}
              />
            </span>
            {remove}
          </>
        )}
      </div>
    );
  return (
    <div className="documents-link">
      <div>
        <LinkAddressField
          name={`address-${link.uploadId}`}
          value={link.address}
          fault={link.addressFault}
          autoId={`${id}.url`}
          onChange={(address) => link.change({ address })}
        />
        <QelField
          name={`title-${link.uploadId}`}
          label="documents.link.name"
          value={link.title}
          error="documents.fileName.wrong"
          isWrong={link.titleFault !== undefined}
          autoId={`${id}.displayname`}
          onChange={(title) => link.change({ title })}
        >
          {(control) => <input {...control} maxLength={longestName} />}
        </QelField>
      </div>
      {remove}
    </div>
  );
});
