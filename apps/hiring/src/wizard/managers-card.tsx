import { textMatcher } from '@vandrel/core/search-text';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCapsule } from '@vandrel/framework/kit/capsule';
import { QelCard } from '@vandrel/framework/kit/card';
import { type Option, QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { debounce } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { avatarOf } from '../posting/job-record';
import type { HiringManager } from '../records';
import { type PostingEditor, usePostingEditor } from './posting-editor';
import type { Key } from './texts/en';
import { wizardAnalytics } from './wizard-analytics';

const optionOf = ({ ueid, displayText }: HiringManager): Option => ({
  id: ueid,
  displayName: displayText,
});

const isWithoutAccess = ({ hasHiringAdministration }: HiringManager) =>
  hasHiringAdministration === false;

interface ManagersCardProps {
  chosenManagers: readonly HiringManager[];
  autoId: string;
}

export const ManagersCard = observer(function ManagersCard({
  chosenManagers,
  autoId,
}: ManagersCardProps) {
  const text = useText<Key>();
  const editor = usePostingEditor();
  const { edit, choices, isDraft } = editor;
  const [reports] = useState(() => new ChoiceReports(editor));
  const apply = (selection: readonly Option[]) => {
    const known = [...chosenManagers, ...choices!.managers];
    const managers = selection.flatMap(({ id }) => known.find(({ ueid }) => ueid === id) ?? []);
    const added = selection.filter(({ id }) => !chosenManagers.some(({ ueid }) => ueid === id));
    edit!.change({ managers });
    reports.apply(added.length);
  };
  const remove = (index: number) => {
    edit!.change({ managers: chosenManagers.toSpliced(index, 1) });
    wizardAnalytics.removeManager(!isDraft, choices!.managers.length, chosenManagers[index]!.ueid);
  };
  return (
    <QelCard autoId={autoId} header="posting.managers" description="posting.managers.text">
      <div className="posting-fields">
        {chosenManagers.length > 0 ? (
          <div className="posting-managers">
            {chosenManagers.map((manager, index) => (
              <QelCapsule
                key={index}
                text={manager.displayText}
                avatar={avatarOf(manager)}
                secondary={isWithoutAccess(manager) ? 'posting.managers.withoutAccess' : undefined}
                onDismiss={() => remove(index)}
              />
            ))}
          </div>
        ) : (
          <p className="posting-note">{text('posting.managers.none')}</p>
        )}
        {chosenManagers.some(isWithoutAccess) && (
          <p className="posting-note">{text('posting.managers.giveAccess')}</p>
        )}
        <div>
          <QelOptionSelector
            multiple
            name="managers"
            header="posting.managers"
            options={choices!.managers.map(optionOf)}
            value={chosenManagers.map(optionOf)}
            launcher={<QelButton size="small" icon="cross-plus" text="posting.managers.add" />}
            onOpen={() => reports.open(chosenManagers.length)}
            onWrite={reports.search}
            onTick={reports.tick}
            onApply={apply}
            onCancel={reports.cancel}
          />
        </div>
      </div>
    </QelCard>
  );
});

/** In milliseconds. After this pause, a typed name counts as complete. */
const searchPause = 1000;

/** Reports to analytics how the user chooses managers. */
class ChoiceReports {
  private searchText = '';

  constructor(private readonly editor: PostingEditor) {}

  open(chosenCount: number) {
    this.searchText = '';
    wizardAnalytics.openManagers(this.isEdit, chosenCount);
  }
  search = (text: string) => {
    this.searchText = text.trim();
    this.reportSearch();
  };
  tick = ({ id }: Option, chosenCount: number) => {
    this.reportSearch.flush();
    wizardAnalytics.tickManager(this.isEdit, this.visibleManagers, `${id}`, chosenCount);
  };
  apply(addedCount: number) {
    this.reportSearch.flush();
    wizardAnalytics.applyManagers(this.isEdit, this.visibleManagers, addedCount);
  }
  cancel = () => {
    this.reportSearch.flush();
    wizardAnalytics.cancelManagers(this.isEdit, this.visibleManagers);
  };

  private readonly reportSearch = debounce(
    () => this.searchText && wizardAnalytics.searchManagers(this.isEdit, this.visibleManagers),
    searchPause,
  );
  private get isEdit() {
    return !this.editor.isDraft;
  }
  private get visibleManagers() {
    const { searchText } = this;
    const { managers } = this.editor.choices!;
    const isMatch = textMatcher(searchText);
    const matches = managers.filter(({ displayText }) => isMatch(displayText));
    return {
      displayed: matches.length,
      available: managers.length,
      isSearched: searchText !== '',
    };
  }
}
