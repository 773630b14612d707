import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import { type Option, Selector } from '@vandrel/framework/kit/selector';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { observer } from 'mobx-react-lite';
import { useMemo, useState } from 'react';
import type { Occupation } from '../shared/records';
import { ChosenWorkers } from './chosen-workers';
import { useGuide } from './codes-guide';
import { ids } from './ids';
import { OccupationDetails } from './occupation-details';
import { namesFor, searchOccupations, titleOf } from './occupation-search';

/** The step in which the user searches for an occupation by any of its names. */
export const SearchStep = observer(function SearchStep() {
  const guide = useGuide();
  const { foundOccupation, isOccupationMissing } = guide;
  return (
    <div className="taxes-codes-step">
      {isOccupationMissing && (
        <QelAlert status="ERROR" autoId={ids.noneFound} text="taxes.codes.search.missing" />
      )}
      <ChosenWorkers title="taxes.codes.chosen" startsCollapsed />
      <QelCard
        autoId={ids.search}
        header="taxes.codes.search.question"
        description="taxes.codes.search.hint"
      >
        <QelLoad
          load={guide.occupations}
          header="taxes.codes.search.failed"
          skeleton={<QelSkeleton rows={1} />}
        >
          {(occupations) => <OccupationField occupations={occupations} />}
        </QelLoad>
        {foundOccupation && (
          <OccupationDetails key={foundOccupation.code} occupation={foundOccupation} isShort />
        )}
        <QelButton
          kind="tertiary"
          size="small"
          text="taxes.codes.search.type"
          waiting={guide.steps.isBusy}
          onClick={() => void guide.typeInstead()}
        />
      </QelCard>
      <StepFoot work={guide.requireOccupation} />
    </div>
  );
});

const optionOf = (occupation: Occupation): Option => ({
  id: occupation.code,
  displayName: titleOf(occupation),
  occupation,
});
/** The complete list is already loaded, so a search needs no request. */
const search = { onSearch: () => undefined };

const OccupationField = observer(function OccupationField({
  occupations,
}: {
  occupations: readonly Occupation[];
}) {
  const guide = useGuide();
  const [query, setQuery] = useState('');
  const options = useMemo(
    () => searchOccupations(occupations, query).map(optionOf),
    [occupations, query],
  );
  return (
    <Selector
      header="taxes.codes.occupation"
      autoId={`${ids.search}.field`}
      options={options}
      value={guide.foundOccupation ? [optionOf(guide.foundOccupation)] : []}
      search={search}
      textOf={({ displayName = '' }) => displayName}
      renderItem={({ displayName, occupation }) => (
        <>
          {displayName}
          <small>{namesFor(occupation, query).join(', ')}</small>
        </>
      )}
      onOpen={() => setQuery('')}
      onWrite={setQuery}
      onApply={([option]) => guide.selectOccupation(option?.['occupation'])}
    />
  );
});
