-- Defines and applies the player's settings. Each setting is stored as a preference. The localization key of its label is "Option_" followed by the value of
-- its "text" field.
local Options = {}

Options.FULL_VOLUME = 10

local function defineSwitch(key, text, default) return { kind = "Switch", key = key, text = text or key, default = default or 1 } end
local function defineVolume(key) return { kind = "Volume", key = key, text = key, default = Options.FULL_VOLUME } end
local function defineLevel(key) return { kind = "Level", key = key, text = "EffectLevel", default = 0 } end

Options.pages = {
  { name = "General",
    defineVolume "MasterVolume", defineVolume "MusicVolume", defineVolume "SoundVolume",
    defineSwitch "PostProcessEnabled", defineSwitch "HighPostEnabled", defineSwitch "SceneEffectEnabled", defineSwitch "SceneFogEnabled",
    defineSwitch("SyncWriteRecord", nil, 0), defineSwitch("WriteSyncLog", nil, 0) },
  { name = "Self",
    defineSwitch("IsShowSelfBattleEff", "Effects"), defineLevel "BattleEffectLevelSelf", defineSwitch("IsShowSelfJumpFont", "Numbers"),
    defineSwitch("IsShowSelfCameraShake", "Shake"), defineSwitch("IsShowSelfSummons", "Summons"), defineSwitch("IsShowSelfPet", "Pet"),
    defineSwitch("IsShowSelf2Awake2dAnimation", "Awakening"), defineSwitch "BattleEquipEffEnabled" },
  { name = "Friends",
    defineSwitch("IsShowFriendBattleEff", "Effects"), defineLevel "BattleEffectLevelFriend", defineSwitch("IsShowFriendJumpFont", "Numbers"),
    defineSwitch("IsShowOtherCameraShake", "Shake"), defineSwitch("IsShowFriendSummons", "Summons"), defineSwitch("IsShowFriendPet", "Pet"),
    defineSwitch("IsShowFriend2Awake2dAnimation", "Awakening"), defineSwitch "BattleFashionEffEnabled" },
}

-- Returns a volume setting on the mixer's scale. The scale is linear in decibels, from 0 (-80 dB) to 1 (full volume).
local function getMixerVolume(key)
  local fraction = Preferences.GetInt(key) / Options.FULL_VOLUME
  return fraction > 0 and 1 + 30 * math.log10(fraction) / 80 or 0
end

function Options.isOn(key)
  return Preferences.GetInt(key) == 1
end

-- Saves the default value of each missing preference, because the game would otherwise treat it as off.
function Options.writeDefaults()
  for _, page in ipairs(Options.pages) do
    for _, option in ipairs(page) do
      if not Preferences.Has(option.key) then Preferences.Set(option.key, option.default) end
    end
  end
  -- Always enable the music and sound preferences, because skills are silent if both are off. Players can still mute the game with the volume settings.
  Preferences.Set("GameMusicToggle", 1)
  Preferences.Set("GameSoundToggle", 1)
end

-- Applies the settings that take effect immediately. Battles read the other settings when they start.
function Options.apply()
  local audio = AudioManager.Instance
  audio:CreateListener()
  audio:GetAudioMixerGroup("Master") -- the mixer ignores volumes until it is loaded
  audio:SetVolume(getMixerVolume "MasterVolume")
  audio:SetMusicVolume(getMixerVolume "MusicVolume")
  audio:SetSoundVolume(getMixerVolume "SoundVolume")
  BattleHelper.ResetBattleEffToggles()
  Options.applyPostProcessing()
end

-- Applies the settings for post-processing to the current profile of the camera. Must be called whenever the camera gets another profile.
function Options.applyPostProcessing()
  GameUtil.SetHighPostQuality(Options.isOn "PostProcessEnabled", Options.isOn "HighPostEnabled")
end

function Options.set(key, value)
  Preferences.Set(key, value)
  Options.apply()
end

return Options
