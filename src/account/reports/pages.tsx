import { StyleSheet } from 'react-native';
import { REPORT_TYPES, type ReportContext } from '../../core/constants';
import { useTranslation } from '../../i18n';
import { Form, Text, useTheme, View } from '../../ui/kit';
import { useReportAreaLabels } from './areas';
import { getAreas, getReason, type ReportDraft } from './draft';
import { ReportSection } from './ReportSection';
import type { Reported } from './sendReport';

interface FieldProps<Value> {
  value: Value;
  onChange: (value: Value) => void;
}

const ATTENTION = 'alert-triangle';

const CONTEXTS: Record<ReportContext, string> = {
  user: 'userProfile',
  campaign: 'campaign',
  lfp: 'lfp',
  message: 'message',
};

const useTexts = () => {
  const { t } = useTranslation();
  return {
    t,
    walk: (key: string, values?: Record<string, string>) => t(`client:report.walkthrough.${key}`, values),
    nameContext: (context: ReportContext | undefined) =>
      context && Object.hasOwn(CONTEXTS, context) ? t(`client:report.contexts.${CONTEXTS[context]}`) : '',
  };
};

export function ReportDisclaimer() {
  const { walk } = useTexts();
  return (
    <ReportSection title={walk('disclaimerTitle')} subtitle={walk('disclaimerWarn')} icon={ATTENTION}>
      <Text category="p2">{walk('reportDisclaimer1')}</Text>
      <Text category="p2">{walk('reportDisclaimer2')}</Text>
      <Text category="label">{walk('reportDisclaimer3')}</Text>
    </ReportSection>
  );
}

export function ReportArea({
  context,
  value,
  onChange,
}: FieldProps<ReportDraft['areas']> & { context: ReportContext }) {
  const { walk, nameContext } = useTexts();
  const options = useReportAreaLabels(context);
  const title = walk('areaQuestion', { context: nameContext(context) });
  return (
    <ReportSection title={title} subtitle={walk('areaWarn')}>
      <Form.Checkgroup value={value} onChange={onChange} options={options} />
    </ReportSection>
  );
}

/** A listing is reported as the campaign that it offers. */
const getAccused = ({ messageId, userId, campaignId, lfpId }: Omit<Reported, 'context'>) => {
  if (messageId) return 'message';
  if (userId) return 'user';
  return campaignId || lfpId ? 'campaign' : undefined;
};

export function ReportReason({
  value,
  onChange,
  ...reported
}: FieldProps<ReportDraft['reason']> & Omit<Reported, 'context'>) {
  const { t, walk, nameContext } = useTexts();
  const title = walk('reasonTitle', { context: nameContext(getAccused(reported)) });
  return (
    <ReportSection title={title} subtitle={walk('chooseReason')}>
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
  const { t, walk } = useTexts();
  const reason = getReason(reasonId);
  return (
    <ReportSection
      title={walk('reportHow', { reason: reason ? t(reason.label) : '' })}
      subtitle={walk('reportHowChoose')}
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

export function ReportReview({ report, context }: { report: ReportDraft; context: ReportContext }) {
  const theme = useTheme();
  const { t, walk } = useTexts();
  const labels = useReportAreaLabels(context);
  const areas = getAreas(report).map(area => labels.find(({ value }) => value === area)?.label);
  const reason = getReason(report.reason);
  const subReason = reason?.subTypes.find(({ id }) => id === report.subReason);
  return (
    <ReportSection title={walk('reportReviewTitle')} subtitle={walk('reportReviewWarn')} icon={ATTENTION}>
      <Text category="p2">{walk('reportReviewInfo')}</Text>
      <Text category="label">{walk('reportReviewWhat')}</Text>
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
