import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { codeText, useText } from '@vandrel/framework/locale';
import { jobBoards } from '../codes';
import type { PostingForm } from './posting-form';
import type { Key } from './texts/en';

/** For whoever reads it over. */
export function BoardFacts({ state, boards }: Pick<PostingForm, 'state' | 'boards'>) {
  const text = useText<Key>();
  const labels = Object.entries(jobBoards).flatMap(([id, { label }]) => (boards.includes(id) ? [label] : []));
  return (
    <Facts>
      <Fact label="posting.state">{codeText('posting.state.', state)}</Fact>
      <Fact label="posting.boards.chosen">{labels.join(', ') || text('posting.boards.none')}</Fact>
    </Facts>
  );
}
