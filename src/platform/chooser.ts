/** Files that the user chooses; none when nothing was chosen. */
export function chooseFiles({ accept, multiple }: { accept: 'image' | 'video' | 'any'; multiple?: boolean }) {
  return new Promise<File[]>((chosen) => {
    const input = document.createElement('input')
    Object.assign(input, { type: 'file', accept: accept === 'any' ? '' : `${accept}/*`, multiple: !!multiple })
    input.onchange = () => chosen([...input.files!])
    input.oncancel = () => chosen([])
    input.click()
  })
}
/** Opens a file, or saves it where it can't be shown. */
export const showFile = async (file: File) => saveFile(file)

export async function saveFile(file: File) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = file.name
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}
