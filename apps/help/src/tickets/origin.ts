import { hashQuery } from '@vandrel/framework/hash-query';

const helpCenterIds = ['HelpCenterAdmApp', 'HLP_CTR_ADM'] as const;

/** Where the user was before they opened the tickets. */
export interface TicketOrigin {
  /** The help center from which the user came. The page header links back to it. */
  returnApp: (typeof helpCenterIds)[number] | undefined;
  isFromReportingApp: boolean;
  isAboutReprint: boolean;
}

const reportingParameters = ['app=RPTCTR_HTML', 'app=ReportingApp'];
const reprintParameter = 'ReprintW2=true';

/**
 * Returns the origin from the page's address. While an application opens, the address still belongs
 * to the previous one, or is the link that the user followed.
 */
export function currentTicketOrigin(): TicketOrigin {
  const { hash } = location;
  const helpCenterInAddress = helpCenterIds.find((id) => hash.includes(`app=${id}`));
  const isLinkFromHelpCenter = sourceInLink() === 'helpCenter';
  const isAboutReprint = hash.includes(reprintParameter);
  return {
    returnApp: helpCenterInAddress ?? (isLinkFromHelpCenter ? 'HelpCenterAdmApp' : undefined),
    isFromReportingApp:
      isAboutReprint || reportingParameters.some((parameter) => hash.includes(parameter)),
    isAboutReprint,
  };
}

function sourceInLink(): unknown {
  const { appContext } = hashQuery.read();
  if (!appContext) return undefined;
  try {
    return JSON.parse(String(appContext))?.source;
  } catch (error) {
    console.error('Failed to parse appContext:', error);
    return undefined;
  }
}
