import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { jobPhases } from '../codes';
import type { Key } from '../texts/en';
import { ApplicationCard } from './cells';
import { useJob } from './job';

/** Who has applied, by stage. */
export const CandidatesTab = observer(function CandidatesTab() {
  const { candidates, row } = useJob();
  const isDraft = row?.phase === jobPhases.draft;
  return (
    <>
      <Stages />
      <QelList
        list={candidates}
        label="hiring.candidates"
        autoId="hiring.job.candidates.list"
        card={ApplicationCard}
        // The stages above are its filter.
        tools={<span hidden />}
        empty={
          <QelEmptyStateMessage
            title={isDraft ? 'hiring.candidates.draft' : 'hiring.candidates.none'}
            description={isDraft ? 'hiring.candidates.draftText' : 'hiring.candidates.noneText'}
          />
        }
      />
    </>
  );
});

/** How many stand in each stage. Whoever presses one sees only those. */
const Stages = observer(function Stages() {
  const text = useText<Key>();
  const { stages, applications, candidates } = useJob();
  if (applications.length === 0 || stages.length === 0) return null;
  const { filters } = candidates;
  const [chosen] = filters.applied.stage;
  const choose = (name: string) => {
    filters.edit({ stage: chosen?.id === name ? [] : [{ id: name, name }] });
    filters.apply();
  };
  return (
    <fieldset className="hiring-stages">
      <legend className="sr-only">{text('hiring.stage')}</legend>
      {stages.map(({ name, count }) => (
        <button key={name} type="button" className="zrt-container" aria-pressed={chosen?.id === name} onClick={() => choose(name)}>
          <strong>{count}</strong>
          <span>{name}</span>
        </button>
      ))}
    </fieldset>
  );
});
