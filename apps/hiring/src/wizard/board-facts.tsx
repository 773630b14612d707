import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { codeText, useText } from '@vandrel/framework/locale';
import { jobBoards } from '../codes';
import type { PostingForm } from './posting-form';
import type { Key } from './texts/en';

interface BoardFactsProps extends Pick<PostingForm, 'state' | 'boards'> {
  /** The automation ID of the card. */
  autoId: string;
}

export function BoardFacts({ state, boards, autoId }: BoardFactsProps) {
  const text = useText<Key>();
  const chosenBoards = Object.entries(jobBoards).filter(([id]) => boards.includes(id));
  const labels = chosenBoards.map(([, { label }]) => label);
  return (
    <Facts>
      <Fact label="posting.state">
        <span data-vndlautoid={`${autoId}.jobStatus`}>{codeText('posting.state.', state)}</span>
      </Fact>
      <Fact label="posting.boards.chosen">
        <span data-vndlautoid={`${autoId}.postedBoards`}>
          {labels.join(', ') || text('posting.boards.none')}
        </span>
      </Fact>
    </Facts>
  );
}
