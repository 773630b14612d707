import './organizations.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useText } from '@vandrel/framework/locale';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { debounce } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { type FormEvent, useEffect, useState } from 'react';
import { AsOfBanner, AsOfForm } from './as-of';
import { openCompaniesDialog } from './companies-dialog';
import { ids } from './ids';
import { SearchResults } from './search-results';
import type { StructureAccess } from './structure-access';
import { type StructureStage, useStructure } from './structure-stage';
import { StructureTree } from './structure-tree';
import type { OrgKey } from './texts/en';

/**
 * The tab with the units that all companies of a group share, as they are today or on another day.
 */
export const EntOrgTabContents = observer(function EntOrgTabContents() {
  const stage = useStructure();
  useController(() => ({ connect: () => stage.begin() }));
  return (
    <QelLoad
      load={stage.access}
      skeleton={<QelSkeleton className="zrt-container" rows={8} />}
      className="org-structure"
    >
      {(access) => <Contents stage={stage} access={access} />}
    </QelLoad>
  );
});

const Contents = observer(function Contents({
  stage,
  access,
}: {
  stage: StructureStage;
  access: StructureAccess;
}) {
  const text = useText<OrgKey>();
  const { searchText, effectiveDate } = stage;
  const [isDismissed, setIsDismissed] = useState(false);
  return (
    <>
      {access.isLinked && (
        <div className="org-tools">
          {!effectiveDate && <SearchForm stage={stage} searchText={searchText} />}
          {!searchText && <AsOfForm key={`day ${effectiveDate}`} stage={stage} />}
          <QelButton kind="tertiary" onClick={() => openCompaniesDialog(access)}>
            {text('entOrg.linkedCount', access.companies.length)}
          </QelButton>
        </div>
      )}
      {access.isLimited && !isDismissed && !searchText && !effectiveDate && (
        <QelAlert
          status="INFORMATION"
          header="entOrg.limitedAccessBannerCaption"
          text="entOrg.limitedAccessBannerDesc"
          autoId={ids.ENT_ORG.TAB_CONTENTS.LIMITED_ACCESS_BANNER}
          onDismiss={() => setIsDismissed(true)}
          dismissId={ids.ENT.ORG.LIMITED_ACCESS_BANNER.CLOSE}
        />
      )}
      {effectiveDate && <AsOfBanner day={effectiveDate} onReset={stage.reset} />}
      {searchText ? (
        <SearchResults key={searchText} />
      ) : (
        <StructureTree key={effectiveDate} stage={stage} access={access} />
      )}
    </>
  );
});

/** The search starts after this pause in typing, in milliseconds. */
const searchDelay = 300;

function SearchForm({ stage, searchText }: { stage: StructureStage; searchText: string }) {
  const text = useText<OrgKey>();
  const [typed, setTyped] = useState(searchText);
  const [searchSoon] = useState(() =>
    debounce((wanted: string) => {
      if (wanted) stage.search(wanted);
      else stage.reset();
    }, searchDelay),
  );
  useEffect(() => searchSoon.cancel, [searchSoon]);
  // The browser's back button can change the search. While the user is typing, a space at the end
  // is kept.
  useEffect(
    () => setTyped((current) => (current.trim() === searchText ? current : searchText)),
    [searchText],
  );
  const change = (next: string) => {
    setTyped(next);
    searchSoon(next.trim());
  };
  const search = (event: FormEvent) => {
    event.preventDefault();
    searchSoon.flush();
  };
  return (
    <form className="org-search" onSubmit={search}>
      <ZrtInputContainer>
        <input
          type="search"
          name="entOrgSearchField"
          aria-label={text('entOrg.searchOrgs')}
          placeholder={text('entOrg.searchOrgs')}
          maxLength={60}
          value={typed}
          onChange={({ target }) => change(target.value)}
        />
      </ZrtInputContainer>
      {searchText && <QelButton kind="tertiary" text="entOrg.reset" onClick={stage.reset} />}
    </form>
  );
}
