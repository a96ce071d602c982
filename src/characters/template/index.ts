/** One piece: who has opened a template can edit it without a network. */
export { CampaignSheetTemplate } from './CampaignSheetTemplate';
export { CampaignSheetTemplateProperty } from './CampaignSheetTemplateProperty';
export { CampaignSheetTemplateSection } from './CampaignSheetTemplateSection';
