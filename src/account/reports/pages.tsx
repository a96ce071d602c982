/*
 * Holds the pages of a report, each a ReportSection around text or a form field. They keep no
 * answers of their own: the value comes in from the draft, and a choice goes out through onChange
 * to ReportContent, which stores it. The review asks nothing and turns the ids in the draft back
 * into names.
 */
import { StyleSheet } from 'react-native';
import { REPORT_TYPES, type ReportContext } from '../../core/constants';
import { type TextKey, type Translate, useTranslation } from '../../i18n';
import { Form, Text, useTheme, View } from '../../ui/kit';
import { useReportAreaLabels } from './areas';
import { getAreas, getReason, type ReportDraft } from './draft';
import { ReportSection } from './ReportSection';
import type { Reported } from './sendReport';

/**
 * Value is the type of one field of ReportDraft, so a page hands back just what the draft can
 * store.
 */
interface FieldProps<Value> {
  value: Value;
  onChange: (value: Value) => void;
}

const ATTENTION = 'alert-triangle';

const CONTEXTS: Record<ReportContext, TextKey> = {
  user: 'client:report.contexts.userProfile',
  campaign: 'client:report.contexts.campaign',
  lfp: 'client:report.contexts.lfp',
  message: 'client:report.contexts.message',
};

/**
 * The context can come from the route, so an unknown one gives an empty text. Object.hasOwn also
 * turns down inherited names such as "toString", which a plain look-up would find.
 */
const nameContext = (context: ReportContext | undefined, t: Translate) =>
  context && Object.hasOwn(CONTEXTS, context) ? t(CONTEXTS[context]) : '';

export function ReportDisclaimer() {
  const { t } = useTranslation();
  return (
    <ReportSection
      title={t('client:report.walkthrough.disclaimerTitle')}
      subtitle={t('client:report.walkthrough.disclaimerWarn')}
      icon={ATTENTION}
    >
      <Text category="p2">{t('client:report.walkthrough.reportDisclaimer1')}</Text>
      <Text category="p2">{t('client:report.walkthrough.reportDisclaimer2')}</Text>
      <Text category="label">{t('client:report.walkthrough.reportDisclaimer3')}</Text>
    </ReportSection>
  );
}

/**
 * The context is used twice: it selects the areas to choose from and names the reported thing in
 * the question.
 */
export function ReportArea({
  context,
  value,
  onChange,
}: FieldProps<ReportDraft['areas']> & { context: ReportContext }) {
  const { t } = useTranslation();
  const options = useReportAreaLabels(context);
  const title = t('client:report.walkthrough.areaQuestion', { context: nameContext(context, t) });
  return (
    <ReportSection title={title} subtitle={t('client:report.walkthrough.areaWarn')}>
      <Form.Checkgroup value={value} onChange={onChange} options={options} />
    </ReportSection>
  );
}

/** A listing is reported as the campaign that it offers. */
const getAccused = ({ messageId, userId, campaignId, lfpId }: Omit<Reported, 'context'>) => {
  // Tested first because a message comes with its sender's userId: { messageId, userId } gives
  // 'message', not 'user'. ReportContextHeader tests in the same order, so header and question
  // speak of the same thing.
  if (messageId) return 'message';
  if (userId) return 'user';
  return campaignId || lfpId ? 'campaign' : undefined;
};

/**
 * The rest parameter collects the ids of what is reported; they serve only to word the title. The
 * choice is turned into a string before it goes into the draft, where getReason compares it with
 * the ids of REPORT_TYPES.
 */
export function ReportReason({
  value,
  onChange,
  ...reported
}: FieldProps<ReportDraft['reason']> & Omit<Reported, 'context'>) {
  const { t } = useTranslation();
  const title = t('client:report.walkthrough.reasonTitle', { context: nameContext(getAccused(reported), t) });
  return (
    <ReportSection title={title} subtitle={t('client:report.walkthrough.chooseReason')}>
      <Form.RadioGroup
        boxed
        value={value}
        onChange={reason => onChange(String(reason))}
        options={REPORT_TYPES.map(({ id, label, description }) => ({
          value: id,
          label: t(label),
          subtitle: t(description),
        }))}
      />
    </ReportSection>
  );
}

export function ReportHow({
  reasonId,
  value,
  onChange,
}: FieldProps<ReportDraft['subReason']> & { reasonId?: string }) {
  const { t } = useTranslation();
  // In the walk this page is listed only while the reason has subTypes. For a missing or unknown
  // id the title goes without a name and the list stays empty.
  const reason = getReason(reasonId);
  return (
    <ReportSection
      title={t('client:report.walkthrough.reportHow', { reason: reason ? t(reason.label) : '' })}
      subtitle={t('client:report.walkthrough.reportHowChoose')}
    >
      <Form.RadioGroup
        boxed
        value={value}
        onChange={subReason => onChange(String(subReason))}
        options={(reason?.subTypes ?? []).map(({ id, label }) => ({ value: id, label: t(label) }))}
      />
    </ReportSection>
  );
}

/**
 * Shows the draft as it stands when the page is drawn, so an answer changed after stepping back
 * appears here too.
 */
export function ReportReview({ report, context }: { report: ReportDraft; context: ReportContext }) {
  const theme = useTheme();
  const { t } = useTranslation();
  // The same labels as on the page of areas, so the user finds the words that were ticked there.
  const labels = useReportAreaLabels(context);
  // Only ticked areas are listed: one that was ticked and then cleared is false in the draft, and
  // getAreas leaves it out.
  const areas = getAreas(report).map(area => labels.find(({ value }) => value === area)?.label);
  const reason = getReason(report.reason);
  // Searched only among the subTypes of the chosen reason, so an id from another reason finds
  // nothing and its line is left out.
  const subReason = reason?.subTypes.find(({ id }) => id === report.subReason);
  return (
    <ReportSection
      title={t('client:report.walkthrough.reportReviewTitle')}
      subtitle={t('client:report.walkthrough.reportReviewWarn')}
      icon={ATTENTION}
    >
      <Text category="p2">{t('client:report.walkthrough.reportReviewInfo')}</Text>
      <Text category="label">{t('client:report.walkthrough.reportReviewWhat')}</Text>
      <View level="2" style={[layout.box, { borderColor: theme.backgroundBasicColor4 }]}>
        <Text category="s1">{areas.join(', ')}</Text>
        {!!reason && <Text category="p2">{t(reason.label)}</Text>}
        {!!subReason && (
          <Text category="p2" status="danger">
            {t(subReason.label)}
          </Text>
        )}
      </View>
    </ReportSection>
  );
}

const layout = StyleSheet.create({
  box: { padding: 14, gap: 4, borderWidth: 1, borderRadius: 12 },
});
