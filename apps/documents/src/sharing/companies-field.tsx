import { QelButton } from '@vandrel/framework/kit/button';
import { QelCapsule } from '@vandrel/framework/kit/capsule';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { sortBy, without } from 'es-toolkit';
import { useRef } from 'react';
import { addingAnalytics } from '../analytics';
import type { ServedCompany } from './companies';
import { Setting } from './setting';

/** From this number on, the companies are counted instead of named. */
const countedFrom = 10;

interface CompaniesFieldProps {
  companies: readonly ServedCompany[];
  /** The company in which the drawer was opened. It always gets the document. */
  ownCaid: string;
  /** The ids of the other companies that get the document. */
  value: readonly string[];
  isReadOnly?: boolean;
  /** True if the document is a form. Analytics reports that. */
  isForm?: boolean;
  autoId: string;
  onChange(value: readonly string[]): void;
}

export function CompaniesField({
  companies,
  ownCaid,
  value,
  isReadOnly,
  isForm,
  autoId,
  onChange,
}: CompaniesFieldProps) {
  const ownCompany = companies.find(({ caid }) => caid === ownCaid);
  const ordered = sortBy(companies, [({ caid }) => caid !== ownCaid, 'name', 'clientId']);
  const chosenCompanies = ordered.filter(({ caid }) => value.includes(caid));
  const options = ordered.map(({ caid, clientId, name }) => ({
    id: caid,
    displayName: name,
    secondaryText: clientId,
    disabled: caid === ownCaid,
  }));
  const hasOthers = chosenCompanies.length > 0;
  const areCounted = chosenCompanies.length >= countedFrom;
  /**
   * Analytics gets one event for each search, until its text is cleared. `wasOn` is true if the
   * user has searched since the list was opened.
   */
  const search = useRef({ isOn: false, wasOn: false });
  const reportSearch = (text: string) => {
    if (text && !search.current.isOn) addingAnalytics.companySearch(companies.length, isForm);
    search.current = { isOn: text !== '', wasOn: true };
  };
  const remove = (rest: readonly string[]) => {
    addingAnalytics.companiesRemoved(value.length - rest.length, value.length + 1, isForm);
    onChange(rest);
  };
  return (
    <Setting
      title="documents.companies.title"
      isReadOnly={isReadOnly}
      autoId="vandrel.app.docmanagement.addDocumentsDrawer.clientSelector.title"
    >
      <div className="documents-chosen" data-vndlautoid={`${autoId}.selectClients.capsules`}>
        {ownCompany && (
          <QelCapsule
            text={ownCompany.name}
            secondary={ownCompany.clientId}
            disabled={isReadOnly}
          />
        )}
        {areCounted && (
          <QelCapsule
            text="documents.companies.more"
            args={[chosenCompanies.length]}
            disabled={isReadOnly}
            onDismiss={() => remove([])}
          />
        )}
        {!areCounted &&
          chosenCompanies.map(({ caid, name, clientId }) => (
            <QelCapsule
              key={caid}
              text={name}
              secondary={clientId}
              disabled={isReadOnly}
              onDismiss={() => remove(without(value, caid))}
            />
          ))}
      </div>
      <QelOptionSelector
        multiple
        all
        header="documents.companies.choose"
        options={options}
        value={options.filter(({ id }) => id === ownCaid || value.includes(id))}
        disabled={isReadOnly}
        autoId={autoId}
        launcher={
          <QelButton
            size="small"
            icon={hasOthers ? 'editing-pencil' : 'cross-plus'}
            text={hasOthers ? 'documents.companies.edit' : 'documents.companies.add'}
            disabled={isReadOnly}
            autoId={`${autoId}.selectClients.button`}
          />
        }
        onOpen={() => {
          search.current = { isOn: false, wasOn: false };
        }}
        onWrite={reportSearch}
        onCancel={() =>
          addingAnalytics.companiesLeft(companies.length, search.current.wasOn, isForm)
        }
        onApply={(selection) => {
          addingAnalytics.companies(
            selection.length,
            companies.length,
            search.current.wasOn,
            isForm,
          );
          const chosenCaids = selection.map(({ id }) => `${id}`);
          onChange(without(chosenCaids, ownCaid));
        }}
      />
    </Setting>
  );
}
