package com.kestavia.englishaudio

import android.media.AudioDeviceCallback
import android.media.AudioDeviceInfo
import android.media.AudioManager
import android.os.Build

/** Where a call is heard, the likeliest first: what is plugged in is meant to be used. */
private val devices = listOf(
  AudioDeviceInfo.TYPE_USB_HEADSET,
  AudioDeviceInfo.TYPE_WIRED_HEADSET,
  AudioDeviceInfo.TYPE_WIRED_HEADPHONES,
  AudioDeviceInfo.TYPE_HEARING_AID,
  AudioDeviceInfo.TYPE_BLE_HEADSET,
  AudioDeviceInfo.TYPE_BLUETOOTH_SCO,
  AudioDeviceInfo.TYPE_BUILTIN_SPEAKER,
)

/** Leads a call's sound to the earphones, or else to the loudspeaker, also when earphones come or go meanwhile. */
internal class CallRoute(private val manager: AudioManager) : AudioDeviceCallback() {
  private var isOpen = false
  private var usesBluetooth = false

  @Synchronized
  fun open() {
    isOpen = true
    manager.mode = AudioManager.MODE_IN_COMMUNICATION
    choose()
    manager.registerAudioDeviceCallback(this, null)
  }

  @Synchronized
  fun close() {
    isOpen = false
    manager.unregisterAudioDeviceCallback(this)
    if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.S) {
      manager.clearCommunicationDevice()
    } else {
      useBluetooth(false)
      manager.isSpeakerphoneOn = false
    }
    manager.mode = AudioManager.MODE_NORMAL
  }

  override fun onAudioDevicesAdded(addedDevices: Array<out AudioDeviceInfo>?) = choose()
  override fun onAudioDevicesRemoved(removedDevices: Array<out AudioDeviceInfo>?) = choose()

  @Synchronized
  private fun choose() {
    if (!isOpen) return
    if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.S) {
      best(manager.availableCommunicationDevices)?.let { manager.setCommunicationDevice(it) }
    } else {
      val type = best(manager.getDevices(AudioManager.GET_DEVICES_OUTPUTS).asList())?.type
      useBluetooth(type == AudioDeviceInfo.TYPE_BLUETOOTH_SCO)
      manager.isSpeakerphoneOn = type == AudioDeviceInfo.TYPE_BUILTIN_SPEAKER
    }
  }

  private fun best(present: List<AudioDeviceInfo>) =
    present.filter { it.type in devices }.minByOrNull { devices.indexOf(it.type) }

  /** The system counts these calls. */
  private fun useBluetooth(on: Boolean) {
    if (on == usesBluetooth) return
    usesBluetooth = on
    if (on) manager.startBluetoothSco() else manager.stopBluetoothSco()
    manager.isBluetoothScoOn = on
  }
}
