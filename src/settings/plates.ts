export const noPlate = '无牌'
/** What a vehicle's plate begins with. The last entry stands for a vehicle without a plate. */
export const provinces = [...'冀鲁晋辽津皖京豫陕沪渝黑吉青苏浙闽赣湘鄂粤琼甘黔滇川蒙新藏宁桂贵云', noPlate]

/** The second character of a plate. I and O are not in use. */
export const plateLetters = [...'EDABCFGHJKLMNPQRSTUVWXYZ']

/** The start of a plate that the order form proposes for a factory. For all other factories it proposes 冀E. */
export const proposedPlates: Record<string, { province: string; letter: string }> = {
  '00001': { province: '皖', letter: 'S' },
  '111113': { province: '皖', letter: 'S' },
  '11113': { province: '陕', letter: 'A' },
}

/** Factories that don't check whether a vehicle's data are on file. */
export const factoriesWithoutCheck = ['00001', '00003', '11113', '11118', '22222']

/** Factories where every vehicle must have a plate. */
export const factoriesOnlyWithPlate = ['88888', '99999']
