import './organizations.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useText } from '@vandrel/framework/locale';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { type FormEvent, useState } from 'react';
import { AsOfBanner, AsOfForm } from './as-of';
import { openCompanies } from './companies-dialog';
import { ids } from './ids';
import { SearchResults } from './search-results';
import type { StructureAccess } from './structure-access';
import { type StructureStage, useStructure } from './structure-stage';
import { StructureTree } from './structure-tree';
import type { OrgKey } from './texts/en';

/** The units of a group, which all its companies share: as they are today, or on another day. */
export const EntOrgTabContents = observer(function EntOrgTabContents() {
  const stage = useStructure();
  useController(() => ({ connect: () => stage.begin() }));
  return (
    <QelLoad load={stage.access} skeleton={<QelSkeleton className="zrt-container" rows={8} />} className="org-structure">
      {(access) => <Contents stage={stage} access={access} />}
    </QelLoad>
  );
});

const Contents = observer(function Contents({ stage, access }: { stage: StructureStage; access: StructureAccess }) {
  const text = useText<OrgKey>();
  const { searchText, effectiveDate } = stage;
  const [isRead, setIsRead] = useState(false);
  return (
    <>
      {access.isLinked && (
        <div className="org-tools">
          {!effectiveDate && <SearchForm key={`search ${searchText}`} stage={stage} />}
          {!searchText && <AsOfForm key={`day ${effectiveDate}`} stage={stage} />}
          <QelButton kind="tertiary" onClick={() => openCompanies(access.companies)}>
            {text('entOrg.linkedCount', access.companies.length)}
          </QelButton>
        </div>
      )}
      {access.isLimited && !isRead && !searchText && !effectiveDate && (
        <QelAlert
          status="INFORMATION"
          header="entOrg.limitedAccessBannerCaption"
          text="entOrg.limitedAccessBannerDesc"
          autoId={ids.ENT_ORG.TAB_CONTENTS.LIMITED_ACCESS_BANNER}
          onDismiss={() => setIsRead(true)}
        />
      )}
      {effectiveDate && <AsOfBanner day={effectiveDate} onReset={stage.reset} />}
      {searchText ? <SearchResults key={searchText} /> : <StructureTree key={effectiveDate} stage={stage} access={access} />}
    </>
  );
});

function SearchForm({ stage }: { stage: StructureStage }) {
  const text = useText<OrgKey>();
  const [words, setWords] = useState(stage.searchText);
  const search = (event: FormEvent) => {
    event.preventDefault();
    if (words.trim()) stage.search(words.trim());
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
          value={words}
          onChange={({ target }) => setWords(target.value)}
        />
      </ZrtInputContainer>
      <QelButton type="submit" text="entOrg.search" />
      {stage.searchText && <QelButton kind="tertiary" text="entOrg.reset" onClick={stage.reset} />}
    </form>
  );
}
