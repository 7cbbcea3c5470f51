/** The owner signed far from the office on 5 May; on 8 May he came late, and appealed in vain. */
export default {
  'pages/hr/clockIn/checkSignDate': 'type=5&date=2026-05&count=2',
  'pages/hr/clockIn/checkSignDetails': 'id=1023190&issign=0',
  'pages/hr/clockIn/abnormal': 'date=2026-05-05 09:00',
  'pages/hr/clockIn/AbnormalDetails': 'date=2026-05-08 09:00',
  'pages/hr/attendanceAnalysis/detail/detail': 'type=0&date=2026-04',
  'pages/hr/attendanceAnalysis/checkSignDate/checkSignDate': 'type=2&date=2026-04&staffid=2&title=请假',
}
