/*
 * Answers for the asker's own shifts of today, takes signs, and stores choices for express
 * clock-in. A sign request finds its shift through days, passes one round of refusals, is judged
 * by place and then by time, and is written into the held shift itself. What goes back is worked
 * out by states from that same object, so it already contains the new sign. The express choices
 * are stored and returned here, but signing does not look at them.
 */
import dayjs from 'dayjs'
import { needOwnOr } from '../../data/employment'
import { refuseIf } from '../../frame/checks'
import type { Area, Ask, Company, Person } from '../../frame/company'
import type { Days, Sign } from './days'
import type { States } from './states'

const offered = {
  gostartstr: ['上班前2小时', '上班前1小时', '上班前30分钟'],
  goendstr: ['上班时间', '上班后15分钟', '上班后30分钟', '上班后1小时'],
  knockstartstr: ['下班时间', '下班后5分钟', '下班后10分钟', '下班后15分钟', '下班后30分钟'],
  knockendstr: ['下班后1小时', '下班后2小时', '下班后3小时'],
}
const switches = ['极速打卡', '关闭']
const choices = {
  clockgo: switches,
  clockknock: switches,
  gostart: offered.gostartstr,
  goend: offered.goendstr,
  knockstart: offered.knockstartstr,
  knockend: offered.knockendstr,
}
const atFirst = {
  clockgo: '关闭',
  clockknock: '关闭',
  gostart: '上班前1小时',
  goend: '上班时间',
  knockstart: '下班时间',
  knockend: '下班后2小时',
}

/** Along the earth's surface. */
function metres(lat1: number, lng1: number, lat2: number, lng2: number) {
  const [a, b, across] = [lat1, lat2, lng2 - lng1].map((degrees) => (degrees * Math.PI) / 180)
  // Rounding can lift the cosine a hair above 1 for two equal points. acos would then give NaN,
  // and as NaN <= radius is false, somebody on the very spot would count as elsewhere. Points
  // 0.001 degrees of latitude apart come out at about 111.
  return 6371e3 * Math.acos(Math.min(1, Math.sin(a) * Math.sin(b) + Math.cos(a) * Math.cos(b) * Math.cos(across)))
}

/** Today's shifts, the signs, and the settings of the express clock-in. */
export function clockIn(company: Company, days: Days, states: States): Area['routes'] {
  const settings = new Map<Person, object>()
  const isOwnWifi = (ask: Ask) => !!days.ruleOf(ask.me)?.wifi.some(({ mac }) => mac === ask.text('mac'))
  const isOwnPlace = (ask: Ask) =>
    !!days
      .ruleOf(ask.me)
      ?.places.some(
        ({ lat, lng, radius }) => metres(lat, lng, Number(ask.text('lat')), Number(ask.text('lng'))) <= radius,
      )

  function whereFrom(ask: Ask): Omit<Sign, 'time' | 'state'> {
    if (!ask.text('MAC')) return { model: 'GPS', gpsaddress: ask.text('Address') }
    // What stands before the first slash is the network's name, and the rest is joined again:
    // "Office/Main Road/5" gives "Office" and "Main Road/5".
    const [wifiname, ...address] = ask.text('Address').split('/')
    return { model: 'WIFI', wifiname, wifimac: ask.text('MAC'), gpsaddress: address.join('/') }
  }

  return {
    'GET hr/my/clockin/toDaysRecord': ({ me }) => {
      const rule = days.ruleOf(me)
      const day = days.of(me, company.today())
      return {
        attendancename: rule?.name ?? '未设置考勤规则',
        date: dayjs(company.world.now()).format('YYYY-MM-DD HH:mm:ss'),
        wificlockin: rule?.wifi ?? [],
        gpsclockin: rule?.places ?? [],
        details: day?.shifts.map((shift) => states.shown(day, shift)) ?? [],
      }
    },
    'GET hr/my/clockin/CheckWIFI': (ask) => ({ data: isOwnWifi(ask) }),
    'GET hr/my/clockin/CheckGPS': (ask) => ({ data: isOwnPlace(ask) }),
    'POST hr/my/clockin/WAPSign': (ask) => {
      const { day, shift } = days.shiftById(ask.int('Id'))
      needOwnOr(company, ask, day.person.id)
      const isSign = ask.flag('IsSign')
      const side = isSign ? shift.in : shift.out
      const signed = states.signOf(day, side)
      // The conditions are all worked out before refuseIf is called, so none may count on an
      // earlier one having refused. A sign-in is taken once; a sign-out may be replaced until it
      // stands as 正常.
      refuseIf(
        [day.date !== company.today(), '只能为今天的班次打卡'],
        [!ask.text('UUID'), '无法识别手机设备'],
        [!ask.text('MAC') && !Number(ask.text('Lng')), '缺少打卡位置'],
        [signed && (isSign || signed.state === '正常'), '请勿重复打卡'],
        [states.isMissed(day, side), '已过打卡时间'],
      )
      const time = company.time().slice(11)
      const atWork = ask.text('MAC') ? isOwnWifi(ask) : isOwnPlace(ask)
      const inTime = isSign ? time <= side.time : time >= states.minEnd(day, shift)
      // Place goes before time. For a shift from 09:00, signing in at 09:00 from a known place
      // gives 正常 and at 09:01 迟到, while from elsewhere both give 异常.
      side.sign = { ...whereFrom(ask), time, state: !atWork ? '异常' : inTime ? '正常' : isSign ? '迟到' : '早退' }
      return states.shown(day, shift)
    },
    'GET hr/my/clockin/GetRecordDetail': (ask) => {
      const { day, shift } = days.shiftById(ask.int('Id'))
      needOwnOr(company, ask, day.person.id)
      return { ...states.shown(day, shift), date: `${day.date} 00:00:00` }
    },
    'GET hr/my/ClockIn/MyClockInSetData': ({ me }) => ({ ...atFirst, ...settings.get(me), ...offered }),
    'POST hr/my/ClockIn/ClockInSet': (ask) => {
      refuseIf([Object.entries(choices).some(([key, known]) => !known.includes(ask.text(key))), '参数错误'])
      // Built from the keys of choices, so other fields of the request are not stored.
      settings.set(ask.me, Object.fromEntries(Object.keys(choices).map((key) => [key, ask.text(key)])))
    },
  }
}
