import './need-block.css';
import { useGridText } from '../texts/texts';

/** The states of a block, in the order of the legend. */
const needStates = ['none', 'below', 'above', 'met'] as const;
type NeedState = (typeof needStates)[number];

export function needState(needed: number, scheduled: number): NeedState {
  if (needed <= 0) return 'none';
  if (scheduled === needed) return 'met';
  return scheduled < needed ? 'below' : 'above';
}

interface NeedBlockProps {
  state: NeedState;
  /**
   * The state in words, from `useNeedText`. It is passed in, because a grid has hundreds of blocks.
   */
  stateText: string;
  /** How many of the needed people are scheduled, such as "2 of 3". */
  count: string;
  times: string;
  people?: string;
  /** True if only schedulers can see it, because it isn't published. */
  isDraft?: boolean;
  /** True if it doesn't match the user's search. */
  isFaded?: boolean;
}

/** Shows how many people are needed for some hours, and whether enough are scheduled. */
export const NeedBlock = ({
  state,
  stateText,
  count,
  times,
  people,
  isDraft,
  isFaded,
}: NeedBlockProps) => (
  <span
    className="need-block"
    data-state={state}
    data-draft={isDraft || undefined}
    data-faded={isFaded || undefined}
    title={[times, count, stateText, people].filter(Boolean).join('\n')}
  >
    <strong>{times}</strong>
    <small>
      <b>{count}</b>
      <span className="sr-only">, {stateText}</span> {people}
    </small>
  </span>
);

export function useNeedText(): (state: NeedState, isDraft?: boolean) => string {
  const text = useGridText();
  return (state, isDraft) => {
    const stateText = text(`schedule.grid.need.${state}`);
    return isDraft ? `${stateText}, ${text('schedule.grid.draft')}` : stateText;
  };
}

export function NeedLegend() {
  const text = useGridText();
  return (
    <ul className="need-legend">
      {needStates.map((state) => (
        <li key={state}>
          <i data-state={state} />
          {text(`schedule.grid.need.${state}`)}
        </li>
      ))}
    </ul>
  );
}
