import '../account.css';
import { useController } from '@vandrel/framework/controller';
import { DeviceProfile } from '@vandrel/framework/device';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { followLink } from '@vandrel/framework/follow-link';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { useText } from '@vandrel/framework/locale';
import { formats } from '@vandrel/quon/formats';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { AccountFund } from '../../shared/account-records';
import { rels } from '../../shared/codes';
import { Downloads, downloadLinkedFile } from '../../shared/downloads';
import { hidesPay } from '../../shared/pay-figures';
import type { Link } from '../../shared/records';
import { isElsewhere } from '../../shared/remote';
import { amountText } from '../../shared/typed-cell';
import { FigureLine, FigureLines } from '../figure-line';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import type { FundDrawerContext } from './drawer';
import { sharesText } from './holdings';

const id = ids.INVESTMENT_DETAILS;

/** The drawer with an employee's balance in a fund, and documents about the fund. */
export const InvestmentDetailsDrawer = observer(function InvestmentDetailsDrawer() {
  const { context } = useController(() => new DrawerBase<FundDrawerContext>());
  const { fund } = context ?? {};
  return (
    <DrawerFrame
      title={fund?.description ?? 'retirement.investmentDetails.title'}
      subtitle={fund?.publicTickerSymbol}
    >
      {fund && (
        <div className="quon-layout-macro-col-one">
          <Holding fund={fund} />
          <Resources fund={fund} />
        </div>
      )}
    </DrawerFrame>
  );
});

interface FundProps {
  fund: AccountFund;
}

function Holding({ fund }: FundProps) {
  const text = useText<Key>();
  const { ownedShares, currentBalance, sharePrice, sharePriceAsOfDate } = fund;
  return (
    <QelCard
      autoId={id.HOLDINGS.HOLDINGS_SECTION}
      header={
        <span data-testid={id.HOLDINGS.HOLDINGS_HEADER}>
          {text('retirement.InvestmentLineup.holding')}
        </span>
      }
    >
      <FigureLines>
        {!hidesPay(fund) && (
          <>
            <FigureLine
              label={
                <span data-testid={id.HOLDINGS.HOLDINGS_SHARE}>
                  {text('retirement.InvestmentLineup.holding.share')}
                </span>
              }
              value={sharesText(ownedShares)}
            />
            <FigureLine
              label={
                <span data-testid={id.HOLDINGS.HOLDINGS_VALUE}>
                  {text('retirement.InvestmentLineup.holding.value')}
                </span>
              }
              value={amountText(currentBalance)}
            />
          </>
        )}
        <FigureLine
          label={
            <span data-testid={id.HOLDINGS.HOLDINGS_PRICE}>
              {text(
                'retirement.InvestmentLineup.holding.price',
                formats.date.display(sharePriceAsOfDate) ?? '--',
              )}
            </span>
          }
          value={amountText(sharePrice)}
        />
      </FigureLines>
    </QelCard>
  );
}

const documents = [
  {
    rel: rels.factSheet,
    text: 'retirement.investmentDetails.resource.fundFactSheet',
    id: id.RESOURCES.FUND_FACT_SHEET,
  },
  {
    rel: rels.prospectus,
    text: 'retirement.investmentDetails.resource.prospectus',
    id: id.RESOURCES.PROSPECTUS,
  },
] as const satisfies { text: Key; rel: string; id: string }[];

/** The documents about a fund. The mobile app can't show them, so it shows a message instead. */
const Resources = observer(function Resources({ fund }: FundProps) {
  const text = useText<Key>();
  const [downloads] = useState(() => new Downloads());
  const linkedDocuments = documents.flatMap((document) => {
    const link = fund.links?.find(({ rel }) => rel === document.rel);
    return link ? [{ ...document, link }] : [];
  });
  const open = (link: Link, name: string) => {
    if (isElsewhere(link)) {
      followLink(link.href);
      return;
    }
    const fileName = `${fund.description ?? fund.fundId} - ${name}.pdf`;
    void downloads.save(link.rel, () => downloadLinkedFile(link, fileName));
  };
  return (
    <QelCard
      header={
        <span data-testid={id.RESOURCES.RESOURCES_HEADER}>
          {text('retirement.investmentDetails.resource')}
        </span>
      }
    >
      {DeviceProfile.isNative ? (
        <p>
          {text('retirement.investmentDetails.resource.mobileMessage.part1')}
          <br />
          {text('retirement.investmentDetails.resource.mobileMessage.part2')}
        </p>
      ) : (
        linkedDocuments.length > 0 && (
          <div className="retirement-fund-documents">
            {linkedDocuments.map(({ rel, text: textKey, id: autoId, link }) => (
              <QelButton
                key={rel}
                autoId={autoId}
                icon="zarnet-i-doc-type-pdf"
                text={textKey}
                loading={downloads.isSaving(rel)}
                onClick={() => open(link, text(textKey))}
              />
            ))}
          </div>
        )
      )}
    </QelCard>
  );
});
