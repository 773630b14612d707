import { QelButton } from '@vandrel/framework/kit/button';
import { QelCapsule } from '@vandrel/framework/kit/capsule';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { sortBy, without } from 'es-toolkit';
import { useRef } from 'react';
import { addingAnalytics } from '../analytics';
import type { ServedCompany } from './companies';
import { Setting } from './setting';

/** More of them are only counted. */
const mostNamed = 10;

interface CompaniesFieldProps {
  companies: readonly ServedCompany[];
  /** The one that the drawer was opened in, which always gets the document. */
  ownCaid: string;
  /** The others that get it, by their ids. */
  value: readonly string[];
  isReadOnly?: boolean;
  /** For a form that is published. */
  isForm?: boolean;
  autoId: string;
  onChange(value: readonly string[]): void;
}

/** For which companies a document is stored. */
export function CompaniesField({ companies, ownCaid, value, isReadOnly, isForm, autoId, onChange }: CompaniesFieldProps) {
  const ordered = sortBy(companies, [({ caid }) => caid !== ownCaid, 'name', 'clientId']);
  const chosen = ordered.filter(({ caid }) => value.includes(caid));
  const options = ordered.map(({ caid, clientId, name }) => ({
    id: caid,
    displayName: name,
    secondaryText: clientId,
    disabled: caid === ownCaid,
  }));
  const isSeveral = chosen.length > 0;
  const areCounted = chosen.length >= mostNamed;
  /** A search is reported once, until its text has gone; and whether there was any since the choice was opened. */
  const search = useRef({ isOn: false, wasOn: false });
  const write = (text: string) => {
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
        {ordered.slice(0, 1).map(({ caid, name, clientId }) => (
          <QelCapsule key={caid} text={name} secondary={clientId} disabled={isReadOnly} />
        ))}
        {areCounted && (
          <QelCapsule text="documents.companies.more" args={[chosen.length]} disabled={isReadOnly} onDismiss={() => remove([])} />
        )}
        {!areCounted &&
          chosen.map(({ caid, name, clientId }) => (
            <QelCapsule key={caid} text={name} secondary={clientId} disabled={isReadOnly} onDismiss={() => remove(without(value, caid))} />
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
            icon={isSeveral ? 'editing-pencil' : 'cross-plus'}
            text={isSeveral ? 'documents.companies.edit' : 'documents.companies.add'}
            disabled={isReadOnly}
            autoId={`${autoId}.selectClients.button`}
          />
        }
        onOpen={() => {
          search.current = { isOn: false, wasOn: false };
        }}
        onWrite={write}
        onCancel={() => addingAnalytics.companiesLeft(companies.length, search.current.wasOn, isForm)}
        onApply={(selection) => {
          addingAnalytics.companies(selection.length, companies.length, search.current.wasOn, isForm);
          onChange(selection.map(({ id }) => `${id}`).filter((id) => id !== ownCaid));
        }}
      />
    </Setting>
  );
}
