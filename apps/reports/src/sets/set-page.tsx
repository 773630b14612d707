import '../parts/reports.css';
import './sets.css';
import { useController } from '@vandrel/framework/controller';
import { DeviceProfile } from '@vandrel/framework/device';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { agreedToDelete } from '@vandrel/framework/notifications';
import { when } from 'mobx';
import { observer } from 'mobx-react-lite';
import { runsWithFilesIn } from '../data/status';
import { timed } from '../data/timings';
import { FavoriteStar } from '../parts/favorite-star';
import { dataAttributesOf, dialogTestIds, listIds, rowTestIds } from '../parts/ids';
import { downloadTogether } from '../runs/dialogs';
import { useStage } from '../stage/stage';
import type { Key } from '../texts/en';
import { EntryCard, SetContext } from './cells';
import { LiveReportsInSet, searchTemplates } from './live-reports-in-set';
import { renameSet } from './rename-dialog';
import { SetController } from './set-controller';

/** The page of a set, with the latest runs of its reports, or with the firm's folders by date. */
export const SetPage = observer(function SetPage() {
  const stage = useStage();
  const controller = useController(() => new SetController(stage));
  const { list, set, folderName, templates } = controller;
  const foundTemplates = list.isNew ? [] : searchTemplates(templates, list.search);
  const liveReports = foundTemplates.length > 0 && (
    <LiveReportsInSet templates={foundTemplates} controller={controller} />
  );
  const hasOnlyLiveReports = liveReports && list.total === 0;
  return (
    <SetContext value={controller}>
      <QelUnifiedHeader
        titleKey={folderName ?? set.name}
        autoId="reporting.title"
        dataAttributes={dataAttributesOf(set)}
        breadcrumb={
          <nav aria-label="Reporting breadcrumb" className="reports-trail">
            <BackLink text="reports.title" onClick={() => stage.openLibrary()} />
            {stage.groupId && <BackLink text={set.name} onClick={() => stage.openRuns(set)} />}
          </nav>
        }
        information={!stage.groupId && set.description}
        actions={!stage.groupId && <SetActions controller={controller} />}
      />
      <QelList
        list={list}
        label={set.name}
        autoId="reporting.set"
        ids={listIds.set}
        narrowRow={(row) => <EntryCard row={row} />}
        tools={
          stage.companies.length > 1 && !stage.groupId && <CompanyMenu controller={controller} />
        }
        actions={<SelectionActions controller={controller} />}
        instead={hasOnlyLiveReports && liveReports}
        empty={
          controller.canChange ? (
            <QelEmptyStateMessage
              icon="ico_document_list"
              title="reports.sets.empty"
              description="reports.sets.emptyText"
            >
              <QelButton text="reports.sets.find" onClick={stage.openLibrary} />
            </QelEmptyStateMessage>
          ) : (
            <QelEmptyStateMessage
              icon="ico_document_list"
              title="reports.sets.none"
              description="reports.sets.noneText"
            />
          )
        }
      />
      {liveReports && !hasOnlyLiveReports && (
        <QelCard header="reports.sets.liveReports">{liveReports}</QelCard>
      )}
    </SetContext>
  );
});

interface SetPartProps {
  controller: SetController;
}

const SetActions = observer(function SetActions({ controller }: SetPartProps) {
  const text = useText<Key>();
  const { downloads } = useStage();
  const { list, set, runs, canChange, deleting } = controller;
  const files = list.isNew ? [] : runsWithFilesIn(runs);
  const remove = async () => {
    const question = {
      header: 'reports.sets.delete',
      text: 'reports.sets.deleteText',
      args: set.name,
      id: dialogTestIds.deleteSet,
    };
    const isConfirmed = await agreedToDelete(question);
    if (isConfirmed) await deleting.run();
  };
  return (
    <>
      <FavoriteStar report={set} id="favorite-header" />
      {/* A phone keeps one file at a time. */}
      {canChange && files.length > 0 && !DeviceProfile.isPhone && (
        <QelButton
          icon="disk-downloading"
          text="reports.sets.downloadLatest"
          loading={downloads.isDownloading(files)}
          autoId="reporting.set.downloadLatest"
          onClick={() => void downloadTogether(downloads, set, files)}
        />
      )}
      {canChange && (
        <QelRowMenu
          label={text('reports.actionsFor', set.name)}
          options={() => [
            {
              text: 'reports.sets.rename',
              autoId: rowTestIds.rename,
              onClick: () => renameSet(set),
            },
            {
              text: 'reports.sets.delete',
              autoId: rowTestIds.delete,
              disabled: deleting.isRunning,
              onClick: remove,
            },
          ]}
        />
      )}
    </>
  );
});

const SelectionActions = observer(function SelectionActions({
  controller: { list, set },
}: SetPartProps) {
  const text = useText<Key>();
  const { downloads } = useStage();
  const files = runsWithFilesIn(list.selected);
  if (files.length === 0) return null;
  return (
    <QelButton
      size="small"
      icon="disk-downloading"
      text={`${text('reports.download')} (${files.length})`}
      loading={downloads.isDownloading(files)}
      autoId="reporting.set.downloadSelected"
      onClick={() => void downloadTogether(downloads, set, files)}
    />
  );
});

/** A menu that limits the set to some of the selected companies. */
const CompanyMenu = observer(function CompanyMenu({ controller: { list } }: SetPartProps) {
  const text = useText<Key>();
  const { companies } = useStage();
  const options = companies.map(({ caid, displayName, displayId }) => ({
    id: caid,
    displayName: `${displayName} (${displayId})`,
  }));
  const chosenCaids: readonly string[] = list.filters.applied['companies'];
  const chosenOptions =
    chosenCaids.length > 0 ? options.filter(({ id }) => chosenCaids.includes(id)) : options;
  const apply = (caids: readonly string[]) => {
    void timed('APPLY_MULTI_CLIENT_SELECTOR', () => {
      list.filters.edit({ companies: caids.length < companies.length ? caids : [] });
      list.filters.apply('companies');
      return when(() => list.state !== 'loading');
    });
  };
  const buttonText =
    chosenOptions.length === 1
      ? chosenOptions[0]!.displayName
      : text('reports.companies', chosenOptions.length);
  return (
    <QelOptionSelector
      header="reports.sets.companies"
      multiple
      all
      options={options}
      value={chosenOptions}
      launcher={<QelButton size="small" text={buttonText} />}
      onApply={(selection) => apply(selection.map(({ id }) => String(id)))}
    />
  );
});
