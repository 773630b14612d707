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
  chosen: readonly HiringManager[];
  autoId: string;
}

export const ManagersCard = observer(function ManagersCard({ chosen, autoId }: ManagersCardProps) {
  const text = useText<Key>();
  const draft = usePostingEditor();
  const { edit, choices, isDraft } = draft;
  const [choice] = useState(() => new Choice(draft));
  const apply = (selection: readonly Option[]) => {
    const known = [...chosen, ...choices!.managers];
    edit!.change({
      managers: selection.flatMap(({ id }) => known.find(({ ueid }) => ueid === id) ?? []),
    });
    choice.apply(selection.filter(({ id }) => !chosen.some(({ ueid }) => ueid === id)).length);
  };
  const remove = (index: number) => {
    edit!.change({ managers: chosen.toSpliced(index, 1) });
    wizardAnalytics.removeManager(!isDraft, choices!.managers.length, chosen[index]!.ueid);
  };
  return (
    <QelCard autoId={autoId} header="posting.managers" description="posting.managers.text">
      <div className="posting-fields">
        {chosen.length > 0 ? (
          <div className="posting-managers">
            {chosen.map((one, index) => (
              <QelCapsule
                key={index}
                text={one.displayText}
                avatar={avatarOf(one)}
                secondary={isWithoutAccess(one) ? 'posting.managers.withoutAccess' : undefined}
                onDismiss={() => remove(index)}
              />
            ))}
          </div>
        ) : (
          <p className="posting-note">{text('posting.managers.none')}</p>
        )}
        {chosen.some(isWithoutAccess) && (
          <p className="posting-note">{text('posting.managers.giveAccess')}</p>
        )}
        <div>
          <QelOptionSelector
            multiple
            name="managers"
            header="posting.managers"
            options={choices!.managers.map(optionOf)}
            value={chosen.map(optionOf)}
            launcher={<QelButton size="small" icon="cross-plus" text="posting.managers.add" />}
            onOpen={() => choice.open(chosen.length)}
            onWrite={choice.write}
            onTick={choice.tick}
            onApply={apply}
            onCancel={choice.cancel}
          />
        </div>
      </div>
    </QelCard>
  );
});

/** In milliseconds. After this pause, a typed name counts as complete. */
const pause = 1000;

/** Reports to analytics how the user chooses managers. */
class Choice {
  private search = '';

  constructor(private readonly draft: PostingEditor) {}

  open(chosen: number) {
    this.search = '';
    wizardAnalytics.openManagers(this.isEdit, chosen);
  }
  write = (text: string) => {
    this.search = text.trim();
    this.tellSearch();
  };
  tick = ({ id }: Option, chosen: number) => {
    this.tellSearch.flush();
    wizardAnalytics.tickManager(this.isEdit, this.seen, `${id}`, chosen);
  };
  apply(added: number) {
    this.tellSearch.flush();
    wizardAnalytics.applyManagers(this.isEdit, this.seen, added);
  }
  cancel = () => {
    this.tellSearch.flush();
    wizardAnalytics.keepManagers(this.isEdit, this.seen);
  };

  private readonly tellSearch = debounce(
    () => this.search && wizardAnalytics.searchManagers(this.isEdit, this.seen),
    pause,
  );
  private get isEdit() {
    return !this.draft.isDraft;
  }
  private get seen() {
    const { search } = this;
    const { managers } = this.draft.choices!;
    const isFound = textMatcher(search);
    const displayed = managers.filter(({ displayText }) => isFound(displayText)).length;
    return { displayed, available: managers.length, isSearched: search !== '' };
  }
}
