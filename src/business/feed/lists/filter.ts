/** The filter fields that all lists of items and ballots have. */
export const commonFilter = () => ({ CreateId: 0, timeIndex: 0, Key: '', CreatedDateTime1: '', CreatedDateTime2: '' })
export type CommonFilter = ReturnType<typeof commonFilter>

export const timerange = ['全部时间', '最近一周', '最近一月', '最近一年']
