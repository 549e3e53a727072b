-- The player's settings: which there are, and what they do. Each is a preference, and its text is Option_<key> unless it names another.
local Options = {}

Options.FULL_VOLUME = 10

local function switch(key, text, default) return { kind = "Switch", key = key, text = text or key, default = default or 1 } end
local function volume(key) return { kind = "Volume", key = key, text = key, default = Options.FULL_VOLUME } end
local function level(key) return { kind = "Level", key = key, text = "EffectLevel", default = 0 } end

Options.pages = {
  { name = "General",
    volume "MasterVolume", volume "MusicVolume", volume "SoundVolume",
    switch "PostProcessEnabled", switch "HighPostEnabled", switch "SceneEffectEnabled", switch "SceneFogEnabled",
    switch("SyncWriteRecord", nil, 0), switch("WriteSyncLog", nil, 0) },
  { name = "Self",
    switch("IsShowSelfBattleEff", "Effects"), level "BattleEffectLevelSelf", switch("IsShowSelfJumpFont", "Numbers"),
    switch("IsShowSelfCameraShake", "Shake"), switch("IsShowSelfSummons", "Summons"), switch("IsShowSelfPet", "Pet"),
    switch("IsShowSelf2Awake2dAnimation", "Awakening"), switch "BattleEquipEffEnabled" },
  { name = "Friends",
    switch("IsShowFriendBattleEff", "Effects"), level "BattleEffectLevelFriend", switch("IsShowFriendJumpFont", "Numbers"),
    switch("IsShowOtherCameraShake", "Shake"), switch("IsShowFriendSummons", "Summons"), switch("IsShowFriendPet", "Pet"),
    switch("IsShowFriend2Awake2dAnimation", "Awakening"), switch "BattleFashionEffEnabled" },
}

-- The mixer's volumes run evenly over 80 decibels, of which only the upper ones can be heard.
local function loudness(key)
  local share = Preferences.GetInt(key) / Options.FULL_VOLUME
  return share > 0 and 1 + 30 * math.log10(share) / 80 or 0
end

function Options.isOn(key)
  return Preferences.GetInt(key) == 1
end

-- The game takes a preference that was never set for "off".
function Options.writeDefaults()
  for _, page in ipairs(Options.pages) do
    for _, option in ipairs(page) do
      if not Preferences.Has(option.key) then Preferences.Set(option.key, option.default) end
    end
  end
  -- Without these a battle is mute. Silence is the volumes' affair.
  Preferences.Set("GameMusicToggle", 1)
  Preferences.Set("GameSoundToggle", 1)
end

-- Effect levels, glows, scenery, records and the sync log are read when a battle begins; the rest holds at once.
function Options.apply()
  local audio = AudioManager.Instance
  audio:CreateListener()
  audio:GetAudioMixerGroup("Master") -- volumes are lost until the mixer is loaded
  audio:SetVolume(loudness "MasterVolume")
  audio:SetMusicVolume(loudness "MusicVolume")
  audio:SetSoundVolume(loudness "SoundVolume")
  BattleHelper.ResetBattleEffToggles()
  GameUtil.SetHighPostQuality(Options.isOn "PostProcessEnabled", Options.isOn "HighPostEnabled")
end

function Options.set(key, value)
  Preferences.Set(key, value)
  Options.apply()
end

return Options
