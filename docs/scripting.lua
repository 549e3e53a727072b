---@meta
-- Declares everything that scripts can use, so that editors can complete and check code. Generated from the code and its comments: do not edit.
-- To update this file, run:
-- dotnet run --project src/ScriptReference docs/scripting.lua

---A 64-bit integer that supports arithmetic and comparisons like a number, but division discards the remainder.
---Use `tostring` for table keys, and `tonumber` before `math.floor`.
---@class int64
---@operator add(int64|number): int64
---@operator sub(int64|number): int64
---@operator mul(int64|number): int64
---@operator div(int64|number): int64
---@operator mod(int64|number): int64
---@operator unm: int64

---@param value int64|number|string
---@return int64
function int64(value) end

---A list that the game provides. Indices start at 0.
---@class List<T>
---@field Count integer
---@field [integer] T
---@field Add fun(self, item: T)
---@field Clear fun(self)
---@field Contains fun(self, item: T): boolean
---@field Remove fun(self, item: T): boolean
---@field RemoveAt fun(self, index: integer)

---A signal that passes a value to its listeners.
---@class ValueSignal<T>
---@field Count integer
---@field Add fun(self, listener: fun(value: T))
---@field Remove fun(self, listener: fun(value: T))
---@field Clear fun(self)
---@field Emit fun(self, value: T)

---@enum ACTION_STATE
ACTION_STATE = {
  None = 0,
  Idle = 1,
  Walk = 2,
  Run = 3,
  Hurt = 4,
  Dead = 5,
  Skill = 6,
  ---Never occurs.
  Jump = 7,
  Lying = 8,
  ---Never occurs.
  Controlled = 9,
  ---Never occurs.
  Grabed = 10,
  Float = 11,
  ---Never occurs.
  EnterShapeShift = 12,
  ---Never occurs.
  ExitShapeShift = 13,
  SingSkill = 14,
  GuideSpellSkill = 15,
  Birth = 16,
  BeGrabbed = 17,
  Stun = 18,
  Sleep = 19,
  ChargeSkill = 20,
  Air = 21,
  ---Falling over from a standing position, not from a height.
  Fall = 22,
  ---Never occurs.
  JoystickSkill = 23,
}

---@enum ATTR_OVERLAY_TYPE
ATTR_OVERLAY_TYPE = {
  ---A flat bonus. For rate attributes, it adds percentage points: a bonus of 10 % turns 20 % into 30 %.
  FixNumAdd = 0,
  ---A percentage bonus that is applied to the sum of the base value and the flat bonuses.
  RateAdd = 1,
  ---Has no effect.
  RateMultiply = 2,
  ---A flat bonus that is added after the percentage bonuses.
  ExtraFixNumAdd = 3,
  ---Same as FixNumAdd, but only while the hero is in rage mode.
  AngryFixNumAdd = 4,
  ---A percentage bonus that only applies while the hero is in rage mode.
  AngryRateAdd = 5,
  ---Same as ExtraFixNumAdd, but only while the hero is in rage mode.
  AngryExtraFixNumAdd = 6,
}

---A keyframe animation. It is also loaded in headless mode, because battle timing depends on the length of clips.
---@class AnimationClip: Asset
---@field IsLooping boolean
---@field Length number The length in seconds.
---@field LengthMs integer
---@field Markers List<AnimationMarker> The markers, sorted by time.
AnimationClip = {}

---The original clip of an animation state and the clip that replaces it. `Override` is nil if the original clip is used.
---@class AnimationClipOverride
---@overload fun(Original: AnimationClip, Override: AnimationClip?): AnimationClipOverride
---@field Original AnimationClip
---@field Override AnimationClip?
AnimationClipOverride = {}

---Clips that replace the placeholder clips in a model's animation states.
---@class AnimationClipOverrides
---@overload fun(): AnimationClipOverrides
---@overload fun(controller: AnimationStateSetOverride): AnimationClipOverrides
---@overload fun(capacity: integer): AnimationClipOverrides
---@overload fun(collection: AnimationClipOverride[]): AnimationClipOverrides
---@field Capacity integer
---@field Count integer
---@field [any] AnimationClip
AnimationClipOverrides = {}

---@param item AnimationClipOverride
function AnimationClipOverrides:Add(item) end

---@param collection AnimationClipOverride[]
function AnimationClipOverrides:AddRange(collection) end

---@return any
function AnimationClipOverrides:AsReadOnly() end

---@overload fun(self: AnimationClipOverrides, item: AnimationClipOverride, comparer: any): integer
---@overload fun(self: AnimationClipOverrides, index: integer, count: integer, item: AnimationClipOverride, comparer: any): integer
---@param item AnimationClipOverride
---@return integer
function AnimationClipOverrides:BinarySearch(item) end

function AnimationClipOverrides:Clear() end

---@param item AnimationClipOverride
---@return boolean
function AnimationClipOverrides:Contains(item) end

---@overload fun(self: AnimationClipOverrides, array: AnimationClipOverride[], arrayIndex: integer)
---@overload fun(self: AnimationClipOverrides, index: integer, array: AnimationClipOverride[], arrayIndex: integer, count: integer)
---@param array AnimationClipOverride[]
function AnimationClipOverrides:CopyTo(array) end

---@param capacity integer
---@return integer
function AnimationClipOverrides:EnsureCapacity(capacity) end

---@param match fun(obj: AnimationClipOverride): boolean
---@return boolean
function AnimationClipOverrides:Exists(match) end

---@param match fun(obj: AnimationClipOverride): boolean
---@return AnimationClipOverride
function AnimationClipOverrides:Find(match) end

---@param match fun(obj: AnimationClipOverride): boolean
---@return List<AnimationClipOverride>
function AnimationClipOverrides:FindAll(match) end

---@overload fun(self: AnimationClipOverrides, startIndex: integer, match: fun(obj: AnimationClipOverride): boolean): integer
---@overload fun(self: AnimationClipOverrides, startIndex: integer, count: integer, match: fun(obj: AnimationClipOverride): boolean): integer
---@param match fun(obj: AnimationClipOverride): boolean
---@return integer
function AnimationClipOverrides:FindIndex(match) end

---@param match fun(obj: AnimationClipOverride): boolean
---@return AnimationClipOverride
function AnimationClipOverrides:FindLast(match) end

---@overload fun(self: AnimationClipOverrides, startIndex: integer, match: fun(obj: AnimationClipOverride): boolean): integer
---@overload fun(self: AnimationClipOverrides, startIndex: integer, count: integer, match: fun(obj: AnimationClipOverride): boolean): integer
---@param match fun(obj: AnimationClipOverride): boolean
---@return integer
function AnimationClipOverrides:FindLastIndex(match) end

---@param action fun(obj: AnimationClipOverride)
function AnimationClipOverrides:ForEach(action) end

---@return any
function AnimationClipOverrides:GetEnumerator() end

---@param index integer
---@param count integer
---@return List<AnimationClipOverride>
function AnimationClipOverrides:GetRange(index, count) end

---@overload fun(self: AnimationClipOverrides, item: AnimationClipOverride, index: integer): integer
---@overload fun(self: AnimationClipOverrides, item: AnimationClipOverride, index: integer, count: integer): integer
---@param item AnimationClipOverride
---@return integer
function AnimationClipOverrides:IndexOf(item) end

---@param index integer
---@param item AnimationClipOverride
function AnimationClipOverrides:Insert(index, item) end

---@param index integer
---@param collection AnimationClipOverride[]
function AnimationClipOverrides:InsertRange(index, collection) end

---@overload fun(self: AnimationClipOverrides, item: AnimationClipOverride, index: integer): integer
---@overload fun(self: AnimationClipOverrides, item: AnimationClipOverride, index: integer, count: integer): integer
---@param item AnimationClipOverride
---@return integer
function AnimationClipOverrides:LastIndexOf(item) end

---@param item AnimationClipOverride
---@return boolean
function AnimationClipOverrides:Remove(item) end

---@param match fun(obj: AnimationClipOverride): boolean
---@return integer
function AnimationClipOverrides:RemoveAll(match) end

---@param index integer
function AnimationClipOverrides:RemoveAt(index) end

---@param index integer
---@param count integer
function AnimationClipOverrides:RemoveRange(index, count) end

---@overload fun(self: AnimationClipOverrides, index: integer, count: integer)
function AnimationClipOverrides:Reverse() end

---@param start integer
---@param length integer
---@return List<AnimationClipOverride>
function AnimationClipOverrides:Slice(start, length) end

---@overload fun(self: AnimationClipOverrides, comparer: any)
---@overload fun(self: AnimationClipOverrides, comparison: fun(x: AnimationClipOverride, y: AnimationClipOverride): integer)
---@overload fun(self: AnimationClipOverrides, index: integer, count: integer, comparer: any)
function AnimationClipOverrides:Sort() end

---@return AnimationClipOverride[]
function AnimationClipOverrides:ToArray() end

function AnimationClipOverrides:TrimExcess() end

---@param match fun(obj: AnimationClipOverride): boolean
---@return boolean
function AnimationClipOverrides:TrueForAll(match) end

---A named point in time within a clip, such as a footstep.
---@class AnimationMarker
---@overload fun(TimeMs: integer, Name: string): AnimationMarker
---@field Name string
---@field TimeMs integer
AnimationMarker = {}

---Plays animation clips. A clip can animate the object itself, its child objects and the joints of its model.
---@class AnimationPlayer: Component
---@overload fun(): AnimationPlayer
---@field Clip AnimationClip? The clip to play. Setting it stops the current playback.
---@field EndReached Signal Raised when the clip ends, and after each loop of a looping clip.
---@field IsPlaying boolean
---@field Length number The length of the clip in seconds, or 0 if there is no clip.
---@field MarkerReached ValueSignal<string> Raised when playback passes a marker, with the name of the marker.
---@field PlayOnEnable boolean
---@field PlayingClipName string The name of the clip that is playing, or an empty string.
---@field Speed number
---@field Time number The playback time in seconds, including completed loops.
AnimationPlayer = {}

---Plays the clip from the beginning.
function AnimationPlayer:Play() end

---Jumps to the given time in seconds and applies the clip to all animated objects.
---@param time number
function AnimationPlayer:Seek(time) end

---Stops playback and leaves all objects in their current pose.
function AnimationPlayer:Stop() end

---The animation states and parameters of a model. An `AnimationStateSetOverride` assigns clips to the states.
---@class AnimationStateSet: Asset
---@field Count integer
---@field [any] AnimationClip?
---@field StateNames List<string>
AnimationStateSet = {}

---Creates a variant of this set in which clips can be replaced.
---@return AnimationStateSetOverride
function AnimationStateSet:CreateOverride() end

---A variant of an animation state set in which some clips are replaced.
---@class AnimationStateSetOverride: AnimationStateSet
---@field Base AnimationStateSet
---@field [any] AnimationClip?
AnimationStateSetOverride = {}

---Replaces each original clip with its override. If the override is nil, restores the original clip.
---@param overrides AnimationClipOverride[]
function AnimationStateSetOverride:Apply(overrides) end

---Unloads the set and removes all clip overrides. Animators that still use it fall back to the clips of the base set.
function AnimationStateSetOverride:Destroy() end

---Replaces the contents of the list with one entry for each state.
---@param results AnimationClipOverride[]
function AnimationStateSetOverride:GetOverrides(results) end

---Plays the animation states of a model. `ModelInstance` computes the poses.
---@class Animator: Component
---@overload fun(): Animator
---@field CullingMode AnimatorCullingMode
---@field [any] number
---@field Speed number
---@field State string
---@field StateTime number The playback time of the current state in seconds.
---@field States AnimationStateSet? The available animation states. If a new set does not contain the current state, the animator switches to the first state of the set.
Animator = {}

---Starts a state from its beginning and blends to it over the given number of seconds.
---@param state string
---@param seconds number
function Animator:CrossFade(state, seconds) end

---Defines which updates an animator skips while its model is not visible.
---@enum AnimatorCullingMode
AnimatorCullingMode = {
  None = 0,
  Pose = 1,
  ---The pose and the playback time.
  All = 2,
}

---Provides information about the program, its folders and the machine.
---@class Application
---@field ContentPath string The path of the content package, which is a folder or an archive.
---@field IsFocused boolean Whether the window has keyboard focus.
---@field IsPaused boolean Whether the window is minimized.
---@field IsQuitting boolean Whether the program ends after this frame.
---@field NetworkType NetworkType
---@field PackagedAssetRoot string The location of the asset folder inside the content package, in the path format used by `VirtualFileSystem`.
---@field Platform Platform
---@field SystemInfo SystemInfo
---@field UserDataFolder string The folder for files that the program writes, such as preferences, downloads and logs. It may not exist yet. The path uses "/" and has no trailing separator.
---@field Version string The version of the program, such as "1.2.0".
Application = {}

---Opens a URL in the default browser. Only http and https URLs are allowed.
---@param address string
function Application.OpenUrl(address) end

---Ends the program after this frame. If called several times, the first nonzero exit code is used.
---@param code? integer
function Application.Quit(code) end

---Sets `UserDataFolder` and `ContentPath`. Null selects the default path.
---@param home string?
---@param data? string
function Application.SetPaths(home, data) end

---The base class of everything that is loaded from content files. All users of an asset share the same instance.
---@class Asset
---@field IsLoaded boolean False after `Unload` has been called.
---@field Name string The last part of the path.
---@field Path string The path that the asset was loaded from, without the file extension.
Asset = {}

---Releases the asset. The next request for its path loads it again.
function Asset:Unload() end

---Finds the bundle that contains an asset, loads it with its dependencies, and returns the asset.
---@class AssetBundleManager
---@overload fun(): AssetBundleManager
---@field Instance AssetBundleManager
---@field IsInitSuccess boolean
---@field IsRunningFromReleasePackage boolean Whether the game runs from a release package with asset bundles. In a source checkout, assets are individual files.
---@field ManifestFileName string The file name of the bundle manifest.
AssetBundleManager = {}

---Closes all bundles and unloads their assets. The manager is initialized again on next use.
function AssetBundleManager:Dispose() end

---Downloads a file synchronously.
---@param url string
---@param savePath string
---@return boolean
function AssetBundleManager:DownloadFileBlocking(url, savePath) end

---@return string
function AssetBundleManager:GetAbfiles() end

---@param url string
---@param bundleName string
---@param path string
---@return string
function AssetBundleManager:GetLoadPath(url, bundleName, path) end

---@param url string
---@param fullName string
---@return string
function AssetBundleManager:GetLoadPathByFullName(url, fullName) end

---Returns the loaded bundle with the given name, or nil if it is not loaded.
---@param name string
---@return AssetPack?
function AssetBundleManager:GetLoadedAssetBundle(name) end

---@param name string
---@param path string
---@return string
function AssetBundleManager:GetResLoadName(name, path) end

---Loads the manifest and the asset table if they are not loaded yet.
---@return boolean
function AssetBundleManager:Init() end

---@param abName string
---@return boolean
function AssetBundleManager:IsPersistentAB(abName) end

---@param name string
---@param path string
---@return AssetPack?
function AssetBundleManager:LoadABFromFile(name, path) end

---@param fullName string
---@return AssetPack?
function AssetBundleManager:LoadABFromFileFullName(fullName) end

---@generic T
---@param name string
---@param path string
---@param kind T
---@return Asset?
function AssetBundleManager:LoadAssetByBundle(name, path, kind) end

---Closes all bundles except the persistent ones. Assets that were already loaded stay valid.
function AssetBundleManager:UnloadAll() end

---An archive of assets that is kept in memory. Each asset is loaded on first use. The file "pack.json" in the archive maps asset names to files.
---@class AssetPack
---@field AssetNames List<string> The names of all assets in the pack.
---@field IsLoaded boolean
---@field Name string
AssetPack = {}

---@generic T
---@param storedName string
---@param assetType T
---@return Asset?
function AssetPack:Get(storedName, assetType) end

---Closes the pack. If `withAssets` is true, also unloads the assets that were loaded from it.
---@param withAssets boolean
function AssetPack:Unload(withAssets) end

---The position and orientation from which the player hears sounds. If there are several listeners, the one enabled last is used.
---@class AudioListener: Component
---@overload fun(): AudioListener
AudioListener = {}

---Plays music, UI sounds, voice lines and positional sounds, and owns the audio listener.
---@class AudioManager: Component
---@overload fun(): AudioManager
---@field Instance AudioManager
---@field MainPlayerMixerPath string
---@field MusicMixerPath string
---@field NonPlayerMixerPath string
---@field OtherPlayerMixerPath string
---@field SoundMixerPath string
---@field UIMixerPath string
AudioManager = {}

---Makes the audio listener follow an object.
---@param trans SceneObject?
function AudioManager:AddListener(trans) end

function AudioManager:ClearMusic() end

---@return AudioListener
function AudioManager:CreateListener() end

---Returns a mixer group, loading the mixer first if necessary. Volumes can only be set after the mixer is loaded.
---@param subPath string
---@return MixerGroup?
function AudioManager:GetAudioMixerGroup(subPath) end

---Returns the audio source of an object. Adds one if it is missing.
---@param speaker SceneObject?
---@return AudioSource?
function AudioManager:GetAudioSource(speaker) end

---@return number
function AudioManager:GetMusicVolume() end

---Returns the length in seconds, or 0 if the sound does not exist.
---@param soundName string?
---@return number
function AudioManager:GetSoundLength(soundName) end

---@return number
function AudioManager:GetSoundVolume() end

---@return number
function AudioManager:GetVolume() end

---@param isMute boolean
function AudioManager:Mute(isMute) end

---@param isMute boolean
function AudioManager:MuteMusic(isMute) end

---@param isMute boolean
function AudioManager:MuteSound(isMute) end

---@param soundName string?
---@param volume number
---@param isLoop boolean
function AudioManager:Play2DCv(soundName, volume, isLoop) end

---Restarts the looped UI sound.
---With (soundName, trans, volume, isLoop): Plays a UI sound on the given object. A looped sound replaces the object's current sound. `volume` only affects looped sounds.
---@overload fun(self: AudioManager, soundName: string?, volume: number, isLoop: boolean)
---@overload fun(self: AudioManager, soundName: string?, trans: SceneObject?, volume: number, isLoop: boolean)
function AudioManager:Play2DSound() end

---Plays a sound on the given object. Replaces the sound that the object is currently playing.
---@param soundName string?
---@param trans SceneObject?
---@param volume number
---@param isLoop boolean
function AudioManager:Play2DTargetSound(soundName, trans, volume, isLoop) end

---Plays a sound from the audio table at the position of an object. Returns nil if the sound cannot be played.
---With (soundName, mixerName, trans, isLoop): Plays a sound at the position of an object. Returns nil if the sound cannot be played.
---@overload fun(self: AudioManager, soundName: string?, mixerName: string, trans: SceneObject?, isLoop: boolean): AudioSource?
---@param id integer
---@param mixerName string
---@param trans SceneObject?
---@return AudioSource?
function AudioManager:Play3DSound(id, mixerName, trans) end

---Fades out the current music and then restarts it at volume 0. The music stays silent until the caller raises the volume.
---@overload fun(self: AudioManager, musicName: string?)
---@overload fun(self: AudioManager, musicName: string?, volume: number)
function AudioManager:PlayMusic() end

---Replaces the current music with the given track, unless they are the same. Does nothing if there is no music to replace.
---@param musicName string?
---@param volume number
function AudioManager:PlayMusicIfDifferent(musicName, volume) end

---@param percent number
function AudioManager:SetMusicVolume(percent) end

---@param percent number
function AudioManager:SetSoundVolume(percent) end

---@param percent number
function AudioManager:SetVolume(percent) end

function AudioManager:Stop2DCv() end

---Stops all UI sounds that were played without an object.
function AudioManager:Stop2DSound() end

---@param trans SceneObject?
function AudioManager:Stop2DTargetSound(trans) end

---@overload fun(self: AudioManager, soundName: string?, trans: SceneObject?)
---@param trans SceneObject?
function AudioManager:Stop3DSound(trans) end

---@param soundName string?
function AudioManager:StopLoop2DSound(soundName) end

function AudioManager:StopMusic() end

---Plays sounds at the position of its object.
---@class AudioSource: Component
---@overload fun(): AudioSource
---@field DefaultGroup MixerGroup? The mixer group of all sources that have no group of their own, such as those in scene files.
---@field Group MixerGroup? The mixer group that the sounds belong to, or nil for `DefaultGroup`.
---@field IsPlaying boolean Whether `Sound` is playing. Also true while the sound is paused.
---@field Loop boolean
---@field MaxDistance number The distance at which sounds become silent if `SpatialBlend` is 1.
---@field MinDistance number The distance within which sounds play at full volume.
---@field Pitch number
---@field PlayOnEnable boolean
---@field Sound Sound? The sound played by `Play`.
---@field SpatialBlend number How much the position affects volume and panning, from 0 (not at all) to 1 (fully).
---@field Volume number
AudioSource = {}

function AudioSource:Pause() end

---Plays `Sound` from the start.
function AudioSource:Play() end

---Plays a sound once without stopping other sounds.
---@param sound Sound
function AudioSource:PlayOneShot(sound) end

function AudioSource:Resume() end

function AudioSource:Stop() end

---@enum BATTLE_ABNORMAL_ATTR
BATTLE_ABNORMAL_ATTR = {
  AddDamageRate = 0,
  ElectricityDamRate = 1,
  ElectricityDamDefInt = 2,
  BleedingDamRate = 3,
  BleedingDamDefInt = 4,
  BurnDamRate = 5,
  BurnDamDefInt = 6,
  BaneDamRate = 7,
  BaneDamDefInt = 8,
  TearDamRate = 9,
  TearDamDefInt = 10,
  PlagueDamRate = 11,
  PlagueDamDefInt = 12,
  Max = 13,
}

---@enum BATTLE_ANGRY_ATTR
BATTLE_ANGRY_ATTR = {
  AngryMaxPointInt = 0,
  ---Has no effect.
  AngryPointInt = 1,
  AngryRecoverInt = 2,
  AngryTimeInt = 3,
  AngryCoolDownInt = 4,
  AngryEffectInt = 5,
  Max = 6,
}

---@enum BATTLE_ATTR_TYPE
BATTLE_ATTR_TYPE = {
  BaseAttr = 1,
  HighAttr = 2,
  Element = 3,
  Extra = 4,
  Abnormal = 5,
  Angry = 6,
  Max = 7,
}

---The screen to return to after a battle. Only scripts use this enum.
---@enum BATTLE_BACKTYPE
BATTLE_BACKTYPE = {
  None = 0,
}

---@enum BATTLE_BASE_ATTR
BATTLE_BASE_ATTR = {
  BaseStr = 0,
  BaseIntel = 1,
  BaseSou = 2,
  BaseSpirit = 3,
  Max = 4,
}

---@enum BATTLE_ELEMENT_ATTR
BATTLE_ELEMENT_ATTR = {
  IceAtk = 0,
  IceDef = 1,
  FireAtk = 2,
  FireDef = 3,
  LightAtk = 4,
  LightDef = 5,
  DarkAtk = 6,
  DarkDef = 7,
  AllAtk = 8,
  AllDef = 9,
  DisorderRate = 10,
  DisorderDamageRate = 11,
  DisorderInt = 12,
  DisorderTime = 13,
  DisorderCDTime = 14,
  Max = 15,
}

---@enum BATTLE_EXTRA_ATTR
BATTLE_EXTRA_ATTR = {
  MoveSpeedRate = 0,
  AttackSpeedRate = 1,
  CastingSpeedRate = 2,
  MovingSpeedLevel = 3,
  AttackSpeedLevel = 4,
  CastingSpeedLevel = 5,
  Stiffness = 6,
  Straight = 7,
  ---Has no effect.
  AntiMagicInt = 9,
  EleDef = 10,
  BleedingDef = 11,
  BurnDef = 12,
  BaneDef = 13,
  BlindDef = 14,
  StunDef = 15,
  StoneDef = 16,
  FrozenDef = 17,
  SleepDef = 18,
  ChaosDef = 19,
  ConstrainDef = 20,
  SlowDef = 21,
  RateDamageDef = 22,
  DefBreakDef = 23,
  FloatDefInt = 24,
  RepelDisEffectInt = 25,
  RepelSpeedEffectInt = 26,
  FaceDisInt = 27,
  FowardRangeInt = 28,
  SideRangeInt = 29,
  HpRateInt = 30,
  ---Has no effect.
  RealDamageDefInt = 31,
  Max = 32,
}

---@enum BATTLE_HIGH_ATTR
BATTLE_HIGH_ATTR = {
  MaxHp = 0,
  ---Has no effect.
  MaxMp = 1,
  PhyAtk = 2,
  MagicAtk = 3,
  PhyDef = 4,
  MagicDef = 5,
  PhyImmune = 6,
  MagicImmune = 7,
  HpRecover = 8,
  ---Has no effect.
  MpRecover = 9,
  DexRate = 10,
  DodgeRate = 11,
  PhyCritRate = 12,
  MagicCritRate = 13,
  CrackPhysicalAttack = 14,
  CrackMagicAttack = 15,
  PhysicalDamageFreeRate = 16,
  MagicDamageFreeRate = 17,
  HitLevel = 18,
  DodgeLevel = 19,
  PhysicalCritLevel = 20,
  MagicCritLevel = 21,
  CritDamageRate = 22,
  CritDamageLevelInt = 23,
  FaceDamageRate = 24,
  BackDamageRate = 25,
  AtkRate = 26,
  SkillDamageRate = 27,
  BreakDamageRate = 28,
  RecoverRate = 29,
  SkillAtkRate = 30,
  BeTreatEffRate = 31,
  BeDgTreatEffRate = 32,
  BeGlobalTreatEffRate = 33,
  PhyPentrate = 34,
  MagicPentrate = 35,
  PhyDamageReductionRate = 36,
  MagicDamageReductionRate = 37,
  SkillIncreaseRate = 38,
  AtkInt = 39,
  AtkDefInt = 40,
  HpAtkRate = 41,
  DamageDefRate = 42,
  ResilienceInt = 43,
  IgnoreResilienceInt = 44,
  Max = 45,
}

---@enum BATTLE_PROP_SLOT
BATTLE_PROP_SLOT = {
  Main = 0,
  Left = 1,
  Top = 2,
}

---@enum BATTLE_SCORE
BATTLE_SCORE = {
  A = 1,
  S = 2,
  SS = 3,
  SSS = 4,
}

---The events that a unit raises.
---Units and projectiles are passed as entity ids, and positions in ten-thousandths of a metre. In the argument lists, "skill" is the id of a skill at a specific level, and "base id" is the id that all levels of the skill share. "skill hash" identifies a skill of a particular unit, and "cast" identifies a single use of a skill. Dividing a 64-bit integer by an integer discards the remainder, so convert it first: tonumber(args[4]) / maxHp.
---@enum BATTLE_UNIT_EVENT
BATTLE_UNIT_EVENT = {
  ---Never raised.
  None = 0,
  ---Raised after a hit has damaged the unit. In scripts, use `OnLuaHurted` instead, because scripts cannot read the argument of this event. One argument: hit.
  OnHurted = 1,
  ---Raised when an airborne unit reaches its apex and starts to fall. No arguments.
  OnMoveTop = 2,
  ---Raised when the unit lands on the ground. No arguments.
  OnHitGround = 3,
  ---Raised before one of the unit's hits damages a target. 3 arguments: target, skill, skill hash.
  OnHitLua = 4,
  ---Raised when one of the unit's projectiles reaches the end of its path. "side" is 1 if the projectile was flying towards +x, and 0 otherwise. For circling projectiles, "side" is 90 if the projectile is on the +x side of the circle's centre, and 270 otherwise. 7 arguments: x, y, z, skill, battle effect, side, projectile.
  OnLuaMoveEnd = 5,
  ---Raised when the unit starts a basic attack. One argument: skill.
  OnLuaNormalAttack = 6,
  ---Raised when one of the unit's basic attacks hits a target. 2 arguments: target, skill.
  OnLuaNormalAttackToTarget = 7,
  ---Raised when one of the unit's basic attacks kills a target. 2 arguments: target, skill.
  OnLuaNormalAttackKill = 8,
  ---Raised when one of the unit's hits has damaged a target. 9 arguments: target, skill, skill hash, the unit itself, battle effect, DAMAGE_TYPE, DAMAGE_ELEMENT_TYPE, damage as displayed to the player, as a 64-bit integer, 2 for a normal hit, 3 for a critical hit.
  OnLuaHurtTarget = 9,
  ---Raised once per battle, after the hero has been created. For an event that is raised in every room, see `OnEnterScene`. No arguments.
  OnLuaHeroInited = 10,
  ---Never raised.
  OnLuaShapeShiftIn = 11,
  ---Never raised.
  OnLuaShapeShiftOut = 12,
  ---Raised for each piece of equipment when the hero is created or revived. The equipment's own scripts start later and do not receive the event. 2 arguments: equipment id, whether the equipment is a weapon.
  OnLuaPutOnEquip = 13,
  ---Never raised.
  OnLuaPutOffEquip = 14,
  ---Raised when a cast ends or is interrupted. Not raised if the next skill of the same chain starts before the cast has ended. 5 arguments: caster, skill hash, skill, base id, cast.
  OnLuaSkillFreeFinish = 15,
  ---Raised when a skill is interrupted, except during cast time, charging or aiming. 4 arguments: skill, base id, cast, skill hash.
  OnLuaSkillBreak = 16,
  ---Raised together with `OnLuaSkillBreak`, but with the caster as one of the arguments. 2 arguments: skill hash, caster.
  OnSkillBreakHash = 17,
  ---Raised when one of the unit's projectiles hits a target. 6 arguments: target, skill hash, flight direction in degrees, skill, battle effect, projectile.
  OnTrajectoryHit = 18,
  ---Raised when one of the unit's hits kills a target. Can be raised twice for the same kill. One argument: target.
  OnTargetUnitDeath = 19,
  ---Raised when the party goes through a portal. No arguments.
  BattlePortalTransfer = 20,
  ---Never raised.
  BattlePortalOver = 21,
  ---Never raised.
  EnterIdleState = 22,
  ---Raised when the unit fires a projectile. 3 arguments: skill hash, skill, projectile.
  OnTrajectoryStart = 23,
  ---Raised when a unit enters the region, unless the region's repeatCount is used up. Only regions raise this event. One argument: unit that entered.
  OnEnterBattleRegion = 24,
  ---Raised when a unit leaves the region, unless the region's repeatCount is used up. Only regions raise this event. Not raised when a unit dies inside the region, or when the region disappears or becomes inactive. A script that changes units when they enter must therefore remember these units, and revert the changes in its "Stop" function. One argument: unit that left.
  OnExitBattleRegion = 25,
  ---Raised when a hit has damaged the unit. Not raised for other damage, such as bleeding. Scripts usually do not receive it for a lethal hit, because the death ends them first. To react to a lethal hit, use `OnLuaHpChange`. 4 arguments: attacker, skill, DAMAGE_TYPE, damage as displayed to the player, as a 64-bit integer.
  OnLuaHurted = 26,
  ---Raised before a hit damages the unit. 4 arguments: attacker, skill, cast, skill hash.
  OnLuaPreHurted = 27,
  ---Raised when an attack on the unit misses or is dodged. 4 arguments: attacker, skill, cast, skill hash.
  OnLuaFinishPreHurted = 28,
  ---Raised when an attack by the unit misses. 3 arguments: target, skill, skill hash.
  OnLuaHitMiss = 29,
  ---Raised when the unit enters an action state. One argument: ACTION_STATE.
  OnLuaEnterActionState = 30,
  ---Raised when the unit leaves an action state. One argument: ACTION_STATE.
  OnLuaExitActionState = 31,
  ---Raised when a grabbed unit reaches the target position of the grab. One argument: unit that holds this unit.
  OnLuaBeGrabShake = 32,
  ---Raised when the unit is released from certain types of grabs, such as throws. No arguments.
  OnLuaBeGrabEnd = 33,
  ---Never raised.
  OnLuaBeGrabBreak = 34,
  ---Raised when the unit starts to cast a skill. 5 arguments: skill, skill hash, skillPandora of the skill, cast, base id.
  OnLuaFreeSkill = 35,
  ---Raised before the next skill of a combo is selected, if the combo's QTE (quick-time event) skill is disabled. Scripts can respond by enabling the QTE skill, so that it is cast instead of the next skill. One argument: skill.
  OnLuaQteCheck = 36,
  ---Raised when a knocked-down unit rises to a crouch before it stands up. No arguments.
  OnEnterLyingCrouch = 37,
  ---Raised when a unit leaves the crouch that follows a knockdown, because it was hit or starts to stand up. No arguments.
  OnExitLyingCrouch = 38,
  ---Raised after a buff has been removed from the unit. 3 arguments: buff, BUFF_TYPE, caster.
  OnBuffRemoved = 39,
  ---Raised before the unit dies. If the unit has lost all HP, scripts that were started by its buffs do not receive this event, because the buffs have already been removed. Such scripts can use `OnLuaHpChange`, and check whether the HP is 0. No arguments.
  OnSelfWillDead = 40,
  ---Raised when a script calls BroadcastDeadMsgToUnit to report the death of another monster to this unit. 5 arguments: MonsterConfig id, monster, x of the monster, 0, z of the monster.
  OnOtherDead = 41,
  ---Raised when the unit has survived a hit and the hit has been fully processed. 2 arguments: attacker, skill.
  OnLuaFinishHurt = 42,
  ---Raised after a cast has ended and its end callbacks have been called. No arguments.
  OnSkillControlFinish = 43,
  ---Raised when the hero enters a room. One argument: room type.
  OnEnterScene = 44,
  ---Raised when the battle starts and the screen fades in from black. In PvP battles, a countdown follows. No arguments.
  BattleFinishBlackScreen = 45,
  ---Raised after the hero has been revived. Revival removes changes to attributes and skills, so scripts on other units must reapply them here. One argument: room type.
  OnRebirthFinish = 46,
  ---Raised when the unit summons a JobSummon monster. If a script summoned the monster, the event's two skill arguments are 0. 4 arguments: monster, base id of the skill, MonsterConfig id, skill.
  OnSummonMonster = 47,
  ---Raised when the level of a skill changes or the skill is replaced by another one. One argument: base id.
  OnSkillIdChange = 48,
  ---Raised on a JobSummon monster after a skill has summoned it and its owner has been set. No arguments.
  OnMasterSet = 49,
  ---Raised when the cooldown of a skill ends. 2 arguments: base id, skill level.
  OnSkillCDEnd = 50,
  ---Raised when the unit's attributes, skills and bonus effects are ready. The unit is not in the room yet and cannot act. No arguments.
  OnCreateFinish = 51,
  ---Raised when one of the unit's hits interrupts the target's skill and counts as a counter hit. 3 arguments: target, skill, skill hash.
  OnBreakSkillHurt = 52,
  ---Raised when the unit or one of its JobSummon monsters kills a target with a skill. 2 arguments: target, skill.
  OnLuaSkillKill = 53,
  ---Raised when the unit starts to charge a skill. One argument: skill.
  OnLuaStartSkillCharge = 54,
  ---Raised when the unit stops charging a skill. 2 arguments: skill, base id.
  OnLuaEndSkillCharge = 55,
  ---Raised when the unit is healed or damaged, even if its HP stays the same. In this case, the reported change is 0. The reported change does not include HP restored by death protection. A listener that changes the HP itself raises the event again, so it must check the change or the HP first. One argument: change in internal HP.
  OnLuaHpChange = 56,
  ---Raised when one of the unit's JobSummon monsters despawns. Not raised if a script summoned the monster. One argument: skill.
  OnSummonMonsterDead = 57,
  ---Raised when death protection prevents the unit's death. One argument: uid of the script that added the protection.
  OnLuaActiveDeathProtection = 58,
  ---Raised after a buff has been added to the unit. 5 arguments: buff, BUFF_TYPE, caster, skillId from the buff's row in BuffsConfig (usually 0), duration in ms.
  OnBuffAdd = 59,
  ---Raised when one of the unit's skills hits a target without killing it. 2 arguments: target, skill.
  OnLuaSkillNotKill = 60,
  ---Raised before one of the unit's skills changes a target's HP. 2 arguments: target, skill.
  OnLuaSkillStartChangeHp = 61,
  ---Raised when one of the unit's projectiles despawns. 3 arguments: skill hash, skill, projectile.
  OnTrajectoryDispose = 62,
  ---Raised when the hero lands a hit that starts or extends a combo. One argument: number of previous hits in the combo.
  OnComboRefresh = 63,
  ---Raised when the shield from SetUnitShield is depleted. No arguments.
  OnShieldEmpty = 64,
  ---Raised when a hit of the unit is dodged. 3 arguments: target, skill, skill hash.
  OnLuaHitAvoid = 65,
  ---Raised when the unit has turned around. No arguments.
  AfterChangeDirection = 66,
  ---Raised when a unit enters one of this unit's auras. Not raised if the aura has a haloEnterType other than Direct. In this case, call IsUnitInHalo. 2 arguments: unit that entered, buff.
  OnLuaUnitEnterHalo = 67,
  ---Raised when a unit leaves an aura of this unit, but not when the aura ends. Not raised if the aura has a haloExitType other than Direct. 2 arguments: unit that left, buff.
  OnLuaUnitExitHalo = 68,
  ---Raised when the unit's HP first reaches its minimum (see SetUnitCanLockHp), or when a script calls SetUnitLockHpStatus. One argument: whether the HP is locked.
  OnUnitLockHpToggle = 69,
  ---Raised when the unit lies down to play dead, or gets up again. One argument: whether the unit plays dead.
  OnUnitFakeDeadStatus = 70,
  ---Raised when the unit is ordered to play dead, or to stop playing dead. One argument: whether the unit should play dead.
  OnUnitFakeDeadStatusToggle = 71,
  ---Raised when a buff on the unit takes effect. 4 arguments: buff, BUFF_TYPE, caster, skillId from the buff's row in BuffsConfig (usually 0).
  OnBuffEnable = 72,
  ---Raised when a buff on the unit is deactivated. 4 arguments: buff, BUFF_TYPE, caster, skillId from the buff's row in BuffsConfig (usually 0).
  OnBuffDisable = 73,
  ---Raised when any buff takes effect on a unit that is affected by one of this unit's auras. 2 arguments: affected unit, buff.
  OnHaloTargetBuffEnable = 74,
  ---Raised when any buff is deactivated on a unit that is affected by one of this unit's auras. 2 arguments: affected unit, buff.
  OnHaloTargetBuffDisable = 75,
  ---Raised when a buff from one of this unit's auras is no longer blocked by another buff on the target. 2 arguments: affected unit, buff.
  BuffEnableInformHalo = 76,
  ---Raised when a buff from one of this unit's auras is deactivated on a target while the aura is still active. 2 arguments: affected unit, buff.
  BuffDisableInformHalo = 77,
  ---Raised in every logic step while the unit moves horizontally, except during most dashes. 3 arguments: x, y, z.
  OnLuaUnitPosChange = 78,
  ---Raised when an attack's hitbox does not hit any target. No arguments.
  AttackBoxHitEmpty = 79,
  ---Raised when the unit starts casting a skill that has a cast time. 2 arguments: skill, skill hash.
  OnLuaSkillSingStart = 80,
  ---Raised when a skill's cast time ends or the cast is interrupted. 2 arguments: skill, skill hash.
  OnLuaSkillSingEnd = 81,
  ---Raised when the cast time of a skill ends without interruption. 2 arguments: skill, skill hash.
  OnLuaSkillSingFinish = 82,
  ---Raised when a cast of the unit's last-stand skill ends. See `EnterGuiXiState` for an explanation of last stands. 3 arguments: caster, skill hash, skill.
  OnGuiXiSkillFreeFinish = 83,
  ---Raised when the unit enters its last stand, during which hits cannot reduce its HP below a minimum. One argument: the unit itself.
  EnterGuiXiState = 84,
  ---Raised when the unit's last stand ends because the unit has cast its last-stand skill. One argument: the unit itself.
  ExitGuiXiState = 85,
  ---Raised after a shield has been removed from the unit. 3 arguments: shield hash, ShieldCreatorSourceType, scriptId that the script passed.
  OnLuaShieldRemove = 86,
  ---Raised when a battle script starts on the unit, if the script has isOpenBroadcast set. 2 arguments: BattlePandoraConfig id, BattlePandoraScriptConfig id.
  OnLuaPandoraOpen = 87,
  ---Raised after an actor has been added to the battle. One argument: added actor.
  OnSceneUnitEndCreate = 88,
  ---Raised when any unit dies. One argument: dead unit.
  OnSceneUnitDead = 89,
  ---Raised when the unit uses a soft cancel. No arguments.
  OnSoftSkillCost = 90,
  ---Raised when the unit receives a shield. 3 arguments: shield hash, ShieldCreatorSourceType, scriptId that the script passed.
  OnLuaShieldCreate = 91,
  ---Raised when any unit finishes or aborts a cast. Only received by units that have subscribed with AddLogicEvent. 4 arguments: caster, skill hash, cast, skill.
  OnFinishFreeSkill = 92,
  ---Raised when the monster has finished its spawn animation. No arguments.
  OnBirthFinish = 93,
  ---Raised when the unit is grabbed. One argument: cast.
  OnBeGrabSendToPandora = 94,
  ---Raised when any unit starts a cast. Only received by units that have subscribed with AddLogicEvent. 6 arguments: caster, base id, base id of the skill that is actually cast, skill, skill hash, cast.
  OnUnitStartFreeSkill = 95,
  ---Raised when another unit receives a buff. Only received by units that have subscribed with AddLogicEvent. 2 arguments: other unit, buff.
  OnUnitAddBuff = 96,
  ---Raised when another unit loses a buff. Only received by units that have subscribed with AddLogicEvent. 2 arguments: other unit, buff.
  OnUnitRemoveBuff = 97,
  ---Raised before a hit reaches the unit. Scripts can disable the unit's BeHit ability to prevent the hit. 4 arguments: attacker, skill, skill that is actually cast, cast.
  OnSelectedToHit = 98,
  ---Raised when the unit enters an aura. Not raised if the aura has a haloEnterType other than Direct. In this case, call IsUnitInHalo. 3 arguments: owner of the aura, buff, buff hash.
  OnLuaEnterHalo = 99,
  ---Raised when the unit leaves an aura, or when the aura ends. If the aura has a haloExitType other than Direct, only raised when it ends. 3 arguments: owner of the aura, buff, buff hash.
  OnLuaExitHalo = 100,
  ---Raised on the attacker after it selects a target for a hit, even if the target prevents the hit. The target's `OnSelectedToHit` is raised first. 4 arguments: target, skill, skill that is actually cast, cast.
  OnLuaFinishSelectToHit = 101,
  ---Raised when a hero dies. Only received by units that have subscribed with AddLogicEvent. One argument: dead hero.
  OnSceneHeroDeadFinish = 102,
  ---Raised before another unit reduces the HP of this unit. 3 arguments: attacker, lost amount in internal HP, DAMAGE_TYPE.
  OnLuaStartDamageChangeHp = 103,
  ---Raised when the unit hits a target with a non-damaging effect, such as healing. 3 arguments: target, skill, base id.
  OnLuaNotDamageAttackHit = 104,
  ---Raised when a script calls TriggerPandoraEvent. One argument: number that the script passed.
  OnTriggerPandoraEvent = 105,
  ---Raised when the delay passed to AddUnitDelayAction has elapsed. One argument: string that the script passed.
  OnTriggerPandoraAction = 106,
  ---Raised when the player controlling the hero clicks in the RemoveBear minigame. No arguments.
  OnLuaClickRemoveBear = 107,
  ---Raised when the bonus effects of the equipment have been applied. No arguments.
  OnRandEffectsApplyFinish = 108,
  ---Raised when the shield from SetUnitShield changes. One argument: remaining shield in internal HP, as a 64-bit integer.
  OnLuaBaseShieldChange = 109,
  ---Raised when one of the hero's skills consumes items. 2 arguments: item id, number of items.
  OnLuaSkillCostItems = 110,
  ---Never raised.
  CounterSuccessEvent = 111,
  ---Raised when one of this unit's summoned monsters gains or loses HP. 2 arguments: unit that caused the change, change in internal HP.
  OnLuaHpChangeToMaster = 112,
  ---Never raised.
  ShowCounterSkillEvent = 113,
  ---Raised when a unit enters an aura of one of this unit's summoned monsters. Not raised if the aura has a haloEnterType other than Direct. In this case, call IsUnitInHalo. 4 arguments: caster of the aura, unit that entered, buff, monster with the aura.
  OnLuaUnitEnterHaloToMaster = 114,
  ---Raised on the summoner when a unit leaves the aura of a summoned monster. Not raised when the aura itself ends, or if the aura has a haloExitType other than Direct. 4 arguments: caster of the aura, unit that left, buff, monster with the aura.
  OnLuaUnitExitHaloToMaster = 115,
  ---Raised on every monster when the game server sends the custom message Tb80BreakTower. One argument: message text.
  OnLuaTb80BreakTower = 116,
  ---Raised when one of this unit's summoned monsters finishes casting a skill or is interrupted while casting. 5 arguments: caster, skill hash, skill, base id, cast.
  OnLuaFinishFreeSkillToMaster = 117,
  ---Raised when the hero enters rage mode. No arguments.
  OnLuaStartAngrying = 118,
  ---Raised when the hero leaves rage mode. No arguments.
  OnLuaEndAngrying = 119,
  ---Raised when any dialogue ends while the room is waiting for a specific dialogue. The argument is the dialogue that the room is waiting for, even if a different one has ended. One argument: dialogue that the room is waiting for.
  OnLuaDialogFinish = 120,
  ---The first event id that auras in skill timelines can use. An aura raises its event when a unit enters or leaves it. 3 arguments: parameter of the element, whether the unit entered, unit.
  SkillHaloEventStart = 10000,
  ---The end of the range of event ids that is reserved for auras in skill timelines. 3 arguments: parameter of the element, whether the unit entered, unit.
  SkillHaloEventEnd = 20000,
}

---@enum BUFF_EXTRA_TYPE
BUFF_EXTRA_TYPE = {
  None = 0,
  AddFixDuration = 1,
  AddRateDuration = 2,
  AddFixActiveProb = 3,
  AddRateActiveProb = 4,
  AddAttrProperty = 5,
  DamageJumpTarget = 6,
  AddDamageValue = 7,
}

---@enum BUFF_TYPE
BUFF_TYPE = {
  Bati = 1,
  Fast = 2,
  Bless = 3,
  Lucency = 4,
  Hard = 5,
  Electricity = 6,
  Bleeding = 7,
  Burn = 8,
  Bane = 9,
  Blind = 10,
  Stun = 11,
  Stone = 12,
  Frozen = 13,
  Sleep = 14,
  Chaos = 15,
  Constraint = 16,
  Slow = 17,
  Curse = 18,
  Disarm = 19,
  Armour = 20,
  Recover = 21,
  WordBuff = 22,
  WordDebuff = 23,
  Invisibility = 24,
  CommonBuff = 25,
  BianTa = 26,
  DamageAvoid = 27,
  SystemProtect = 28,
  DamageJump = 29,
  CoexistStun = 34,
  EquipMinBuff = 51,
  EquipMaxBuff = 70,
  HaloStart = 501,
  HaloEnd = 701,
  Max = 702,
}

---The background and foreground layers of a scene.
---@class Backdrop: Asset
---@overload fun(): Backdrop
---@field Layers List<any>
Backdrop = {}

---A critical hit multiplier that a script has added to a unit. Has no effect, because the critical hit calculation ignores it.
---@class BattleCritData
---@overload fun(): BattleCritData
---@field multiple integer
---@field probability integer Unused. The weight of this entry in a random selection, not a percentage.
BattleCritData = {}

---Static helpers for battle code and scripts, split by topic into several files.
---@class BattleHelper
---@field CheckDuration number The length of a sample in seconds.
---@field CheckStartTime integer The battle time in ms at which the frame rate check started.
---@field FPS number
---@field FpsCheckSum number
---@field FrameUpdate integer The number of frames counted so far in the current frame rate sample.
---@field IsGmAutoFight boolean Debug flag for auto-battle. Only scripts use it.
---@field IsHandleLowFPS boolean
---@field IsLoopPlayRecord boolean Whether the replay should loop. This is only a flag for scripts, which must play `LoopPlayRecordName` again when the replay ends.
---@field IsLowFPS boolean
---@field IsPlayRecordHideUI boolean Whether to hide the whole UI during replays. Set this before a replay starts, and do not change it until the replay has ended.
---@field LastUpdateShowTime number The real time in seconds at which the current frame rate sample started.
---@field LoopPlayRecordName string The name of the replay file to loop. Set when a local replay starts while IsLoopPlayRecord is true.
---@field LowFpsNum number
---@field NeedFpsCheck boolean
---@field WeekAttrId integer Unused. Scripts can set this value, but it has no effect.
---@field m_IsOfflineElite boolean Whether an offline practice battle was requested. Only scripts read this value.
---@field m_OfflineEliteLevelId integer The id of the level for the requested practice battle.
BattleHelper = {}

---Spawns an effect on the given object, at the attachment point from the effect config if there is one.
---@param parent SceneObject?
---@param effectId integer
---@return SceneObject?
function BattleHelper.AddEffectIdToGameObject(parent, effectId) end

---@param angle FFactor
---@return FFactor
function BattleHelper.AngleToRadian(angle) end

---Shows or hides an actor, and allows its animator to skip pose updates while it is hidden. Does not show a model that was hidden with `HideModel`.
---@param actor any
---@param show boolean
function BattleHelper.AvatarShowAndHide(actor, show) end

---Sends the player's feedback about the current battle to the server. Does nothing if the server has already accepted feedback for this battle.
---@param problem1 string?
---@param desc string?
---@param appVerision string?
---@param resVersion string?
function BattleHelper.BattleFeedback(problem1, desc, appVerision, resVersion) end

---Converts a position relative to the current room to a world position, and clamps it to the navigation grid.
---@param x integer
---@param y integer
---@param z integer
---@return any
function BattleHelper.CalcFixPosInScene(x, y, z) end

---@return boolean
function BattleHelper.CantUseMedicineInBattle() end

---@return boolean
function BattleHelper.CantUseRebornCoinInBattle() end

---Returns whether any attack box intersects a defence box, and the overlap of the first such pair. Boxes beyond the given counts are ignored.
---@param attackBoxes any[]
---@param attackCount integer
---@param defenceBoxes any[]
---@param defenceCount integer
---@return boolean
---@return any
function BattleHelper.CheckIntersect(attackBoxes, attackCount, defenceBoxes, defenceCount) end

---@param attackBoxes any[]
---@param attackCount integer
---@param defenceBoxes any[]
---@param defenceCount integer
---@return boolean
---@return any
function BattleHelper.CheckIntersect3(attackBoxes, attackCount, defenceBoxes, defenceCount) end

---Returns whether the local player sees the screen effects of a unit. Returns false for other players' heroes, and for summons that do not belong to the local player's hero.
---@param unit any
---@return boolean
function BattleHelper.CheckSelfPlayerEffectEnable(unit) end

---@param value int64|integer
---@param min integer
---@param max integer
---@return integer
function BattleHelper.ClampInt(value, min, max) end

function BattleHelper.ClearBattleFps() end

---@param jobId integer
function BattleHelper.ClearEditorPrefsJobId(jobId) end

function BattleHelper.ClearEditorPrefsMonsterData() end

---@param jobId integer
function BattleHelper.ClearEditorPrefsSkills(jobId) end

---@param jobId integer
function BattleHelper.ClearEditorPrefsWeaponId(jobId) end

function BattleHelper.ClearSkillActionDataMap() end

---Adds the visual effects of a buff. Skill-specific variants of the buff are ignored.
---@param buffId integer
---@param resDic any
function BattleHelper.CollectResByBuff(buffId, resDic) end

---Adds the resources of the given effects without checking for duplicates.
---@param effectIds integer[]?
---@param resDic any
function BattleHelper.CollectResByEffectId(effectIds, resDic) end

---Adds the visual effects that a pandora (a battle script) uses.
---@param pandoraId integer
---@param resDic any
function BattleHelper.CollectResByPandora(pandoraId, resDic) end

---Collects the resources of a skill timeline and its follow-up timelines, except the follow-up timelines for missed grabs. Does nothing if the timeline has already been processed in this battle.
---@param action any
---@param resDic any
---@param actor any The actor that plays the timeline. Used to skip effects that are shown only to other players.
---@param config any
function BattleHelper.CollectResBySa(action, resDic, actor, config) end

---@param config any
---@param resDic any
function BattleHelper.CollectResBySkillConfig(config, resDic) end

---Converts an angle in degrees to a facing direction: 90 (right) or 270 (left). Returns the current direction for 0 and 180.
---@param current number
---@param wanted number
---@return number
function BattleHelper.ConvertUnitAngle(current, wanted) end

---Requests an offline practice battle by setting m_IsOfflineElite and the level id. Does not start the battle.
function BattleHelper.CreateLocalBattle() end

---Selects the boss level for an offline practice battle. The caller must start the battle.
function BattleHelper.CreateLocalBossBattle() end

---@overload fun(go: SceneObject?, active: boolean)
---@param component Component?
---@param active boolean
function BattleHelper.CustomActive(component, active) end

---Removes the last extension from a file name. A leading dot, as in ".cfg", does not start an extension.
---@param name string?
---@return string?
function BattleHelper.EraseExtension(name) end

---Returns the index of the player who recorded the battle, or 0 if the replay file cannot be read.
---@param recordName string?
---@return integer
function BattleHelper.FindReplayOwnerIndex(recordName) end

---@param name string
---@return string
function BattleHelper.FormatString(name) end

---With (fields): Returns the fields to the object pool. Does not clear the list.
---@overload fun(fields: any[]?)
---@param fields any
function BattleHelper.FreeObjectPool(fields) end

---Returns a new id from the general id counter. Entities, buffs and skills have their own counters.
---@return integer
function BattleHelper.GenBundleHash() end

---Increments an id counter. Skips 0, because it is not a valid id.
---@param counter integer
---@return integer
function BattleHelper.GenerateGameHash(counter) end

---@param array integer[]?
---@param key integer
---@return integer
function BattleHelper.GetArrayIndex(array, key) end

---Returns the base id of a skill (without the level), or the given id if the skill is unknown.
---@param skillId integer
---@return integer
function BattleHelper.GetBaseSkillId(skillId) end

---@return boolean
function BattleHelper.GetBattleCheckSyncEnable() end

---@return BATTLE_TYPE
function BattleHelper.GetBattleType() end

---@return boolean
function BattleHelper.GetBattleWriteLogEnable() end

---Returns whether recording is enabled. Replays and spectated battles are never recorded, even if this returns true.
---@return boolean
function BattleHelper.GetBattleWriteRecordEnable() end

---Returns the buff's damage bonus in percent.
---@param args any[]?
---@return integer
function BattleHelper.GetBuffExtDamageRate(args) end

---Returns the bonus to the buff's application chance, where 1 means 100%. The result is truncated to an integer, so any bonus below 100% becomes 0.
---@param srcProb FFactor
---@param args any[]?
---@return integer
function BattleHelper.GetBuffExtraActiveProb(srcProb, args) end

---@param srcValue FFactor
---@param mainType integer
---@param subType integer
---@param args any[]?
---@return FFactor
function BattleHelper.GetBuffExtraAttr(srcValue, mainType, subType, args) end

---@param srcDuration integer
---@param args any[]?
---@return integer
function BattleHelper.GetBuffExtraTime(srcDuration, args) end

---Returns the sum of all modifiers of the given type in the arguments of a buff. For AddAttrProperty, returns a list of the modifiers, or nil if there are none.
---@param checkType integer A `BUFF_EXTRA_TYPE`.
---@param args any[]? The arguments that were passed when the buff was added.
---@return any
function BattleHelper.GetBuffExtraValue(checkType, args) end

---Returns whether config tables can be loaded from the database. Some tables may still be loaded from JSON files.
---@return boolean
function BattleHelper.GetConfigLoadType() end

---@return integer
function BattleHelper.GetCurFrame() end

---Returns the entity id of the unit that is also damaged when the buff's owner is hit, or 0 if there is none.
---@param args any[]?
---@return integer
function BattleHelper.GetDamageJumpTargetParam(args) end

---@return integer
function BattleHelper.GetEditorPrefsBattleType() end

---@return integer
function BattleHelper.GetEditorPrefsJobId() end

---@return any
function BattleHelper.GetEditorPrefsMonsterData() end

---Loads the saved skill settings of a character class (job), or empty settings if there are none. Also copies the loaded skills to the battle info.
---@param jobId integer
---@return any
function BattleHelper.GetEditorPrefsSkills(jobId) end

---@param jobId integer
---@return integer
function BattleHelper.GetEditorPrefsWeaponId(jobId) end

---Returns the first visual hit reaction of the given type, such as a body shake. Returns nil if the hit has none.
---@param attrConfig any
---@param type BattleExpressionType|integer
---@return any
function BattleHelper.GetExpressionConfig(attrConfig, type) end

---Returns the localization key of a cosmetic item's name. The name depends on the sex of the local player's character.
---@param config any
---@return string
function BattleHelper.GetFashionNameBySex(config) end

---Returns the appearance config for a hero who wears a complete cosmetic set, or nil if there is none for the hero's sex.
---@param suitId integer
---@param suit any
---@param sex Sex|integer
---@return any
function BattleHelper.GetFashionShapeConfig(suitId, suit, sex) end

---@return boolean
function BattleHelper.GetGmAutoFight() end

---@return boolean
function BattleHelper.GetIsHandledLowFps() end

---@param path string
---@return string
function BattleHelper.GetPathLastName(path) end

---@param animation AnimationPlayer?
---@return string
function BattleHelper.GetPlayingAniName(animation) end

---Always returns zero, not the angle between the vectors. Existing battle scripts depend on this.
---@param a any
---@param b any
---@return FFactor
function BattleHelper.GetRadian(a, b) end

---Returns the names of all files in the replay folder, unsorted, or nil if the folder does not exist.
---@return string[]?
function BattleHelper.GetRecordFiles() end

---Returns a short description of a replay file, or "invalid" if the file is not a valid replay of the type set with `SetRecordPlayType`.
---@param recordName string?
---@return string?
function BattleHelper.GetRecordHeader(recordName) end

---@return boolean
function BattleHelper.GetRecordLogCompress() end

---@return boolean
function BattleHelper.GetRecordLogHpChange() end

---@return boolean
function BattleHelper.GetRecordLogSceneHash() end

---@return boolean
function BattleHelper.GetRecordLogSceneUnitIndex() end

---@return integer
function BattleHelper.GetRecordPlayType() end

---@return integer
function BattleHelper.GetRecordPlayerIndex() end

---Creates a timeline from a skill action file. Returns nil if the file is missing or invalid.
---@param name string?
---@return any
function BattleHelper.GetSkillActionData(name) end

---Returns all public fields and properties of an object as text, one per line. For debugging.
---@generic T
---@param type T
---@param obj any
---@return string
function BattleHelper.GetTypeInfoString(type, obj) end

---@return boolean
function BattleHelper.IsClientRecordOldHead() end

---Returns whether any of the buffs has one of the given types.
---@param buffIds integer[]?
---@param buffTypes System.IntList?
---@return boolean
function BattleHelper.IsContainBuffType(buffIds, buffTypes) end

---@param type BattleUnitSortType|integer
---@return boolean
function BattleHelper.IsDistanceSort(type) end

---Returns whether a replay was recorded in the battle editor. `GetRecordHeader` reports such files as invalid.
---@param recordName string?
---@return boolean
function BattleHelper.IsEditorReplay(recordName) end

---Returns whether a point is inside a quadrilateral or on its edge. Heights are ignored.
---@param point Vec3
---@param v0 Vec3
---@param v1 Vec3
---@param v2 Vec3
---@param v3 Vec3
---@return boolean
function BattleHelper.IsINRect(point, v0, v1, v2, v3) end

---Returns whether units in the given scene layers can interact. Layer 0 interacts with all layers.
---@param a LayerSceneTag|integer
---@param b LayerSceneTag|integer
---@return boolean
function BattleHelper.IsInSameLayer(a, b) end

---Returns whether the unit is a monster that takes more damage because its chaos gauge is full. Unrelated to the chaos buff.
---@param unit any
---@return boolean
function BattleHelper.IsMonsterIsChaos(unit) end

---Returns whether a bonus from an item is active in the given type of level. If `situtaion` is empty, the bonus is active in all levels.
---@param situtaion integer[]?
---@param levelType BATTLE_LEVEL_TYPE|integer
---@return boolean
function BattleHelper.IsMysteryEnable(situtaion, levelType) end

---Returns whether a string has a value. Config tables use "-" as an empty value.
---@param text string?
---@return boolean
function BattleHelper.IsStringValid(text) end

---Returns the 2D cross product of (p1 - p0) and (p2 - p0). Its sign indicates whether p2 is to the left or to the right of the line from p0 to p1.
---@param p1x number
---@param p1y number
---@param p2x number
---@param p2y number
---@param p0x number
---@param p0y number
---@return number
function BattleHelper.Multiply(p1x, p1y, p2x, p2y, p0x, p0y) end

---Pauses or resumes all particle effects and animations of an object and its children.
---@param go SceneObject?
---@param paused boolean
function BattleHelper.PauseEffect(go, paused) end

---Plays the replay that is contained in a serialized server response. Does nothing if the response is invalid.
---@param luaBuffer string?
function BattleHelper.PlayBattleRecord(luaBuffer) end

---Shakes the unit's model if the hit defines a body shake. attackerDirection is the direction of the hit along the x axis: 1 or -1.
---@param unit any
---@param attrConfig any
---@param attackerDirection integer
function BattleHelper.PlayBodyShakeExpression(unit, attrConfig, attackerDirection) end

---Plays a healing effect that flies from the given position to the healed unit.
---@param startPos Vec3
---@param unit any
function BattleHelper.PlayRecoverBloodEff(startPos, unit) end

---Updates the weapon model of an actor. The upgrade and growth levels only affect the rim colour.
---@param actor any
---@param equipConfig any
---@param strengLv integer
---@param growthLv integer
function BattleHelper.RefreshWeapon(actor, equipConfig, strengLv, growthLv) end

---Reloads the display settings and applies them to the pets and summons of the current battle.
function BattleHelper.ResetBattleEffToggles() end

---@param dir any
---@param radian FFactor
---@return any
function BattleHelper.RotateX(dir, radian) end

---@param dir any
---@param radian FFactor
---@return any
function BattleHelper.RotateY(dir, radian) end

---Rotates a vector around the z axis. A positive angle rotates from the y axis towards the x axis. Existing skill data depends on this direction.
---@param dir any
---@param radian FFactor
---@return any
function BattleHelper.RotateZ(dir, radian) end

---Rounds a value twice: first to bitNum + 1 decimal places, then to bitNum decimal places. For example, if bitNum is 0, 1.46 becomes 1.5 and then 2.
---@param value number
---@param bitNum integer
---@return number
function BattleHelper.Round(value, bitNum) end

---@param type integer
function BattleHelper.SaveEditorPrefsBattleType(type) end

---@param jobId integer
function BattleHelper.SaveEditorPrefsJobId(jobId) end

---@param data any
function BattleHelper.SaveEditorPrefsMonsterData(data) end

---@param jobId integer
---@param page any
function BattleHelper.SaveEditorPrefsSkills(jobId, page) end

---@param jobId integer
---@param weaponId integer
function BattleHelper.SaveEditorPrefsWeaponId(jobId, weaponId) end

---Serializes a protocol message for the scripts.
---@param message any
---@return string
function BattleHelper.SerializeProtoData(message) end

---@param actor any
---@param bShow boolean
---@param name string?
function BattleHelper.SetActorName(actor, bShow, name) end

---@param enable boolean
function BattleHelper.SetBattleCameraEnable(enable) end

---@param isOld boolean
function BattleHelper.SetClientRecordOldHead(isOld) end

---Marks an effect as spawned by a skill.
---@param go SceneObject?
function BattleHelper.SetEffTypeToSkill(go) end

---Reloads the display settings and restarts the frame rate check. Call this after the player has responded to the low frame rate notice.
function BattleHelper.SetFpsHandled() end

---@param isOn boolean
function BattleHelper.SetGmAutoFight(isOn) end

---Shows a timer above the actor for the given time in ms. Counts down if `back` is true, and up otherwise. `hudResName` is the font of the digits.
---@param actor any
---@param isShow boolean
---@param back boolean
---@param time integer
---@param hudResName string?
function BattleHelper.SetHudCountTime(actor, isShow, back, time, hudResName) end

---Shows a countdown above the actor. The time is in ms.
---@param actor any
---@param isShow boolean
---@param time integer
function BattleHelper.SetHudTextCountTime(actor, isShow, time) end

---@param isHandled boolean
function BattleHelper.SetIsHandleLowFps(isHandled) end

---Does nothing. Kept because scripts may still call it.
---@param isLoadFormDB boolean
function BattleHelper.SetLoadWithDB(isLoadFormDB) end

---@param isLoop boolean
function BattleHelper.SetLoopPlayRecord(isLoop) end

---Sets whether the sync log is compressed after the battle.
---@param value boolean
function BattleHelper.SetRecordLogCompress(value) end

---Not implemented: the flag is stored, but nothing reads it.
---@param value boolean
function BattleHelper.SetRecordLogHpChange(value) end

---Has no effect, because writing this log is not implemented.
---@param value boolean
function BattleHelper.SetRecordLogSceneHash(value) end

---Not implemented: the flag is stored, but nothing reads it.
---@param value boolean
function BattleHelper.SetRecordLogSceneUnitIndex(value) end

---Sets the playback speed of replays, where 1 is normal speed. Takes effect when a replay starts or is resumed after a pause.
---@param speed number
function BattleHelper.SetRecordPlaySpeed(speed) end

---@param value integer
function BattleHelper.SetRecordPlayType(value) end

---@param index integer
function BattleHelper.SetRecordPlayerIndex(index) end

---Sets whether a checksum is calculated after each logic step. In battles with several clients, the checksum is also sent to the server.
---@param IsEnable boolean
function BattleHelper.SetSyncCheckEnable(IsEnable) end

---Sets whether to write a sync log, which contains the battle state after each logic step. Enabling the log takes effect when the next battle starts.
---@param IsEnable boolean
function BattleHelper.SetSyncCheckLogWriteEnable(IsEnable) end

---Pauses or resumes the recording of the current battle. Cannot start a recording in the middle of a battle. Each new battle resets this to the "SyncWriteRecord" preference.
---@param IsEnable boolean
function BattleHelper.SetSyncCheckRecordWriteEnable(IsEnable) end

---Sets a public numeric, enum or bool field by name, or adds to it if `isAdd` is true. Returns false if there is no such field.
---@generic T
---@param type T
---@param target any
---@param fieldName string
---@param value integer
---@param isAdd boolean
---@return boolean
function BattleHelper.SetValue(type, target, fieldName, value, isAdd) end

---Sets or increases a public int property by name. Returns false if there is no such property.
---@generic T
---@param type T
---@param target any
---@param propertyName string
---@param value integer
---@param isAdd boolean
---@return boolean
function BattleHelper.SetValueForProperty(type, target, propertyName, value, isAdd) end

---Shows a tip about a boss. `content` is the localization key of the text.
---@param content string?
function BattleHelper.ShowBossTip1(content) end

function BattleHelper.StartBattleFpsCheck() end

---Selects an enemy in the room by distance, by HP or at random. Used to place summons and to move the caster, not for projectiles. `resultPos` is the position of the enemy or the centre of its hurtbox.
---@param actor any
---@param type TRAJECTORY_POS_TYPE|integer
---@param isHurtBoxCenter boolean
---@return any
---@return any
function BattleHelper.TrajectLocateTargetPos(actor, type, isHurtBoxCenter) end

---Copies the selected skills to the first player in the battle info. Heroes that have already been created keep their current skills.
---@param page any
function BattleHelper.UpdateBattleEditorRoleSkills(page) end

---Enables the frame rate check if the hero has reached the configured level and at least one optional visual effect is still turned on. Otherwise, disables the check.
function BattleHelper.UpdateFpsCheckStatus() end

---Counts a rendered frame and evaluates the frame rate at the end of each sampling interval.
function BattleHelper.UpdateFrame() end

---Writes a line to the script log. Does nothing if neither recording nor the sync log was enabled at the start of the battle.
---@param content string?
function BattleHelper.WriteBattleLog(content) end

---Starts, updates, controls and ends battles. This is the main interface for scripts and the application.
---@class BattleManager: Component
---@overload fun(): BattleManager
---@field Instance BattleManager
---@field IsAudioOpen boolean Whether skill sounds are loaded and played.
---@field IsAutoFight boolean Whether auto-battle is on. Used only by scripts.
---@field IsDirectGiveUp boolean Whether the player gave up during loading. See FlowGiveUp.
---@field m_BattleEntrance any
BattleManager = {}

---Sets the direction of the local player's movement stick. The zero vector means that the stick was released.
---@param dir Vec2
function BattleManager:ActorMove(dir) end

---Records a reward that the player received by flipping a card after the battle.
---@param itemType integer
---@param itemId integer
---@param itemNum integer
function BattleManager:AddCardFlipData(itemType, itemId, itemNum) end

---Requests to end the battle in defeat.
function BattleManager:AllDeadLoseFight() end

---Makes the camera follow the given player. Players cannot switch away from their own hero while it is alive.
---@param id int64|integer
function BattleManager:CameraFollowPlayer(id) end

---Always returns true.
---@return boolean
function BattleManager:CanAutoFightChange() end

---Returns whether the local player's hero uses healing items automatically.
---@return boolean
function BattleManager:CanAutoUseHpItem() end

---Returns whether this client can pause the battle.
---@return boolean
function BattleManager:CanLocalPause() end

---Declines the offer to revive the local player's hero. If there are no other players, the battle is lost.
function BattleManager:CancelRebirth() end

---Cancels the countdown of the portal that leads to the next run. Affects all clients.
function BattleManager:CancelShenYuanAgain() end

---Cleans up the current battle and resets all battle systems. Tables and assets stay loaded.
function BattleManager:ClearBattle() end

---Removes all monsters of the training session.
function BattleManager:ClearTrainMonsters() end

---Resets the damage statistics of the training session.
function BattleManager:ClearTrainStatistics() end

---Called when the local player clicks in the RemoveBear minigame. Raises OnLuaClickRemoveBear on all clients.
function BattleManager:ClickRemoveBear() end

---Collects all drops that are still in the room. Scripts call this before they show the result.
function BattleManager.CollectRemainingDrops() end

---Ends the battle and unloads its assets. Scripts call this to leave the battle.
function BattleManager:Dispose() end

---Aborts the training session.
function BattleManager:EndTrain() end

---Enters a battle. Does nothing if another battle is active or loading.
---@param entrance any
function BattleManager:Enter(entrance) end

---Requests a battle from the game server. The match token has the format "setup:hero:version". Cancels the previous battle.
---@param levelId integer
---@param matchToken string?
function BattleManager:EnterBattle(levelId, matchToken) end

---Starts a local test battle from the editor.
function BattleManager:EnterTestBattle() end

---Advances all clients to the next phase of an endless battle.
---@param giftBuffId? integer The id of a buff for all heroes, or 0. It must be listed in `greedIntervalTime1s`.
function BattleManager:EnterTheEndlessFarming(giftBuffId) end

---Requests to spectate the running battle with the given uid.
---@param uid string?
---@param type integer
---@param matchToken string?
function BattleManager:EnterWatchBattleReq(uid, type, matchToken) end

---Ends an endless battle as a victory, with the full reward.
function BattleManager:ExitTheEndlessFarming() end

---Disconnects from the spectated battle and notifies the scripts. The scripts then remove the battle by calling Dispose.
function BattleManager:ExitWatchBattle() end

---Called when the player has finished a dialogue. Dialogues opened by the level are closed on all clients. Other dialogues are only supported in local battles.
---@param dialogId integer
function BattleManager:FinishDialog(dialogId) end

---Called when the player has read a tutorial tip. Affects only this client.
---@param guideTipId integer
function BattleManager:FinishGuideTip(guideTipId) end

---Forfeits the battle. A battle that is still loading ends as soon as it starts, or after 3 seconds at the latest.
function BattleManager:FlowGiveUp() end

---Makes the camera follow the next player, even if their hero is dead.
function BattleManager:FollowNextPlayer() end

---Starts the cooldown of the hero's skill slot whose first skill has the given id, or of all slots if the id is 0. Affects only this client.
---@param unitId integer
---@param skillId integer
function BattleManager:ForceEnterSkillCD(unitId, skillId) end

---Handles input from a skill button: press, release, drag or cancel. The angle is in whole degrees. If a press comes too early, the hero casts the skill up to 0.4 seconds later, or while the button is held. LongPress repeats the attack until its button is released.
---@param slot SKILL_SLOT|integer
---@param status InputStatus|integer
---@param angle integer
function BattleManager:FreeSkill(slot, status, angle) end

---Returns the current 3v3 battle, or nil in other modes.
---@return any
function BattleManager:Get3v3Battle() end

---Returns the results of all players in a PvP battle as JSON.
---@return string?
function BattleManager:Get3v3BattleResult() end

---Returns whether the local player's hero revives automatically during auto-battle.
---@return boolean
function BattleManager:GetAIAutoRebirth() end

---Returns the damage dealt in the training session, in the format "total|per second".
---@return string
function BattleManager:GetAccMonsterTotalHurt() end

---Returns the total number of deaths of all players in this battle, including players who have left.
---@return integer
function BattleManager:GetAllDeadCount() end

---Returns the HP percentage below which the local player's hero uses healing items automatically.
---@return integer
function BattleManager:GetAutoUsePercent() end

---Returns a latency estimate in ms, for display only. Returns a random value if the battle is not online.
---@return integer
function BattleManager:GetBattleDisplayDelay() end

---Returns the special portrait icon that a player gets from a cosmetic set, or an empty string if there is none.
---@param roleId int64|integer
---@return string
function BattleManager:GetBattleFashionHead(roleId) end

---Returns the time in ms since the battle started, or since the current round started in modes with rounds.
---@return integer
function BattleManager:GetBattlePastTime() end

---Returns the time since the start of the current phase of an endless battle, in ms. The time limit and the displayed countdown depend on GetEndlessBattleTime instead.
---@return integer
function BattleManager:GetBattlePhaseTime() end

---Returns the battle time in ms. It does not advance during a dialogue.
---@return integer
function BattleManager:GetBattleTime() end

---Returns the result and the duration in ms, or nil for level types without a timed result. The result is 0 for a lost Dragon Conference battle, and 1 in all other cases.
---@return System.IntList?
function BattleManager:GetBattleTimeResult() end

---@return BATTLE_TYPE
function BattleManager:GetBattleType() end

---Returns the UI data of all players in a team battle, starting with those who are currently fighting.
---@return System.PlayerUiInfoList?
function BattleManager:GetBattleView3v3PlayersInfo() end

---Returns the UI data of all heroes in the scene, starting with the local player's hero.
---@return System.PlayerUiInfoList
function BattleManager:GetBattleViewPlayersInfo() end

---Returns the remaining time of a buff in ms. If the actor is nil, the local player's hero is used.
---@param buffConfigId integer
---@param actor any
---@return integer
function BattleManager:GetBuffSurplusTime(buffConfigId, actor) end

---Returns whether the phase timers of an endless battle are paused, including the countdown to the time limit.
---@return boolean
function BattleManager:GetClockPhaseTimeStatus() end

---Returns the scene object of the NPC with the given config id.
---@param configId integer
---@return SceneObject?
function BattleManager:GetConfigNpc(configId) end

---Returns how many of the given item the local player can still spend on skills. Counts only the first stack.
---@param configId integer
---@return integer
function BattleManager:GetCostItemNum(configId) end

---Returns the result of a Dragon Conference battle (1 = success, 0 = failure) and its duration in ms. Returns nil in other levels.
---@return System.IntList?
function BattleManager:GetDragonConferenceResult() end

---@return System.PlayerUiInfoList?
function BattleManager:GetDragonConferenceUIInfo() end

---Returns the elapsed time of the current phase of an endless battle, in ms. `ResetEndlessBattleTime` resets it.
---@return integer
function BattleManager:GetEndlessBattleTime() end

---@return any
function BattleManager:GetEntrance() end

---Returns the time limit for each phase of an endless battle, in seconds.
---@return integer
function BattleManager:GetGreedIntervalTime() end

---Always returns an empty string.
---@return string
function BattleManager:GetHeroAttr() end

---Returns the id of the local player's incense item, or 0 if there is none. Incense boosts the hero's attributes for the whole battle.
---@return integer
function BattleManager:GetInspireItem() end

---@return integer
function BattleManager:GetLevelConfigId() end

---Returns how many more revive coins the team can use in this level.
---@return integer
function BattleManager:GetLevelRebornLeftCount() end

---@return string
function BattleManager:GetLevelUid() end

---Formats attributes of the local player's hero, each followed by a comma.
---@param strAttr string? The attributes in the form "main type,sub type,format", separated by "|". The format is 0 for an integer or 1 for a percentage.
---@return string
function BattleManager:GetMainActorAttr(strAttr) end

---@return integer
function BattleManager:GetMainActorJobId() end

---@return integer
function BattleManager:GetMainActorLevel() end

---Returns the position of the local player's hero in UI coordinates. The z component is 1 if the hero faces right, otherwise -1.
---@return Vec3
function BattleManager:GetMainActorSkillJoyTipInfo() end

---Returns the scene object of the NPC with the given entity id.
---@param entityIndex integer
---@return SceneObject?
function BattleManager:GetNpc(entityIndex) end

---Returns how many monster spawn points in the current room have finished their waves.
---@return integer
function BattleManager:GetPassPhase() end

---Returns the multiplier that this week's league rules apply to the given category of attributes.
---@param type LeagueWeekAttrDisType|integer
---@return FFactor
function BattleManager:GetRankWeekAttrDis(type) end

---Returns how many revive coins the local player has.
---@return integer
function BattleManager:GetRebirthCoinNum() end

---Returns the id of the local player's Rss item, or 0 if there is none. An Rss item boosts the hero's attributes for the whole battle.
---@return integer
function BattleManager:GetRssItem() end

---Returns how many times the local player was hit in this battle.
---@return int64
function BattleManager:GetSelfBeHurtCount() end

---Returns whether the local player's hero is currently fighting in a 3v3 battle.
---@return boolean
function BattleManager:GetSelfInBattle() end

---Returns how many times the local player was revived with a revive coin in this battle. Revivals by scripts are not counted.
---@return int64
function BattleManager:GetSelfRebornCount() end

---Returns the local player's seat number, or -1 if there is no local player.
---@return integer
function BattleManager:GetSelfSeat() end

---Returns the result of a speed race (always 1) and its duration in ms. Returns nil in other levels.
---@return System.IntList?
function BattleManager:GetSpeedDraceResult() end

---Returns MaxDamage from the server's level data. Not used by the battle itself.
---@return int64
function BattleManager:GetSpeedRaceMaxDamage() end

---Returns LevelTime from the server's level data. Not used by the battle itself.
---@return int64
function BattleManager:GetSpeedRaceTime() end

---@return BattleStatistics?
function BattleManager:GetStatisticsData() end

---Returns the winning team of a tavern battle as JSON for the UI, or nil until the battle ends. After a tie, returns the local player's team.
---@return string?
function BattleManager:GetTavrenBattleResult() end

---Returns whether the player's team has enough energy for each special skill in a tavern battle. The keys are skill slots.
---@return any
function BattleManager:GetTavrenSkillStatus() end

---Returns how many times players were revived with a revive coin in this battle. Revivals by scripts are not counted.
---@return integer
function BattleManager:GetTeamRebornNum() end

---Returns the training statistics as JSON, including the damage to each monster.
---@return string
function BattleManager:GetTrainStatisticData() end

---Leaves the battle or the replay.
function BattleManager:GiveUp() end

---Votes for the local player's team to receive the next buff in a 3v3 battle.
function BattleManager:GroupPvpSupport() end

---Returns whether this week's league rules contain a rule of the given type. For example, a NoRune rule disables all runes.
---@param type LeagueWeekAttrDisType|integer
---@return boolean
function BattleManager:HasRankWeekAttrDis(type) end

---Moves a hero in the given direction, rounded to the nearest of eight directions.
---@param hero any
---@param dir Vec2
---@param isCheckMain boolean True to move the hero on all clients, which only works for the local player's hero. False to move any hero, but only on this client.
function BattleManager:HeroMove(hero, dir, isCheckMain) end

---Hides the combo counter and all floating numbers, text and icons.
function BattleManager:HideBattleTopView() end

---@return boolean
function BattleManager:Is3v3Level() end

---Returns whether the player is aiming the skill in the given slot with the target cursor.
---@param slotId integer
---@return boolean
function BattleManager:IsAiming(slotId) end

---Returns whether the victory slow motion is still playing.
---@return boolean
function BattleManager:IsBattlePlayBubblettime() end

---@return boolean
function BattleManager:IsBattleTimeOver() end

---@return boolean
function BattleManager:IsCindralLevel() end

---@return boolean
function BattleManager:IsClientRecordMode() end

---Returns whether `HeartSource` bonuses to the given attribute are exempt from the attribute scaling in the weekly league.
---@param mainType integer
---@param subType integer
---@return boolean
function BattleManager:IsContainsAttributes(mainType, subType) end

---@return boolean
function BattleManager:IsDragonConferenceLevel() end

---Returns whether the outcome of an endless battle is decided. No more monsters spawn after that.
---@return boolean
function BattleManager:IsEndlessFinish() end

---@return boolean
function BattleManager:IsEndlessLevel() end

---Returns whether this is a guild boss battle in which the boss's HP bar shows a simulated value instead of its real HP.
---@return boolean
function BattleManager:IsFakeGuildBossBattle() end

---@return boolean
function BattleManager:IsKingTowerClimbingLevel() end

---Returns whether the current state of the local player's hero is one of the given `ACTION_STATE` values.
---@param states integer[]?
---@return boolean
function BattleManager:IsMainActorInState(states) end

---Returns whether the battle started with more than one player. Computer-controlled players also count.
---@return boolean
function BattleManager:IsMultiPlayer() end

---Always returns true.
---@return boolean
function BattleManager:IsNotVerifyServerMode() end

---Returns whether the current battle is a replay started by PlayerHistoryRecord. Despite the name, it can be any type of battle.
---@return boolean
function BattleManager:IsPvpRecord() end

---Returns whether the outcome of a Dragon Conference battle is decided. No more bosses spawn after that.
---@return boolean
function BattleManager:IsQinglongNetFinish() end

---@return boolean
function BattleManager:IsRecordEntrance() end

---@return boolean
function BattleManager:IsSelfTrain() end

---Returns whether this client has requested the end of the battle.
---@return boolean
function BattleManager:IsSendFinishBattle() end

---@return boolean
function BattleManager:IsTavrenPVPLevel() end

---@return boolean
function BattleManager:IsTowerClimbingLevel() end

---@return boolean
function BattleManager:IsTrainBreakHit() end

---@return boolean
function BattleManager:IsTrainMustHit() end

---@return boolean
function BattleManager:IsVerifyEntrace() end

---@return boolean
function BattleManager:IsWatchBattleEntrace() end

---Opens the battle UI.
function BattleManager:LoadBattleView() end

---Sends a command that adds buffs and battle scripts to all heroes. Only the client with the lowest seat number can send this command. The limit of `LuaAddFrameData` applies.
---@param buffs integer[]?
---@param pandoras integer[]?
function BattleManager:LuaAddBuffOrPandoraToAllHero(buffs, pandoras) end

---Sends a command that adds buffs and battle scripts to the local player's hero. Does nothing unless the local player has the lowest seat number. The limit of `LuaAddFrameData` applies.
---@param buffs integer[]?
---@param pandoras integer[]?
function BattleManager:LuaAddBuffOrPandoraToSelf(buffs, pandoras) end

---Sends a command that adds buffs and battle scripts to heroes. All clients call this method, but only one sends the command. In a battle with several human players, these commands can add at most 80 battle scripts or 400 buffs at once, and ignore the rest. The full number is available again after 7 seconds.
---@param data string?
function BattleManager:LuaAddFrameData(data) end

---Hides the battle overlay and plays the victory animation of the local player's hero.
function BattleManager:OfflineEliteLevelOver() end

---Pauses or resumes the battle on this client only. Does not check whether the battle is online, but does not resume a battle that the server has paused.
---@param value boolean
function BattleManager:Pause(value) end

---Plays a local replay file. Set FrameSyncMgr.RecordPlayType to the type of the file first. BattleRecord, which does not apply to files, is replaced with ClientRecord. Does nothing if another battle or replay is running.
---@param recordName string
function BattleManager:PlayBattleRecord(recordName) end

---Plays the replay of a battle that was recorded by a server.
---@param info any
function BattleManager:PlayerHistoryRecord(info) end

---Sets the initial HP of all heroes. In a solo tower climb, HP carries over between floors.
function BattleManager:PrepareStart() end

---Presses the skill button of the given slot. Depending on the skill, this starts aiming or casts the skill immediately.
---@param soltId integer
function BattleManager:PressSkillJoystick(soltId) end

---Revives a dead player with a revive coin.
---@param roleId int64|integer
function BattleManager:RebirthPlayer(roleId) end

---Tries to reconnect to the battle server.
function BattleManager:ReconnectBattleTcp() end

---@param type integer
function BattleManager:RefreshNpcBubbleTxt(type) end

---Sends the end-of-battle analytics report.
function BattleManager:ReportPlayModeFinish() end

---Decides the outcome of the battle and requests its end. If the outcome is already decided, reports that outcome instead of the given result. Only the first request is sent.
---@param battleResult BATTLE_FINISHTYPE|integer
function BattleManager:ReqFinishBattle(battleResult) end

---Sends the server a request to use an item. The item stays locked until it has been used or the request has been rejected.
---@param item any
function BattleManager:ReqUseItem(item) end

---Requests to end the battle in victory.
function BattleManager:ReqWinBattle() end

---Resets the time returned by `GetBattlePhaseTime` to 0.
function BattleManager:ResetClockPhaseTime() end

---Resets the elapsed time of the current phase. Affects only this client.
function BattleManager:ResetEndlessBattleTime() end

---Resets the local player's hero. Works only in solo training levels and Dragon Conference boss fights.
function BattleManager:ResetMainActorData() end

---Enables or disables the AI of all monsters on all clients. Enabling the AI also closes the oldest open dialogue.
---@param isEnable boolean
function BattleManager:SendAllAiEnableCommand(isEnable) end

---Ends an endless battle in defeat. Only half of the greed points that the players have collected count towards the reward. Does nothing if the outcome is already decided.
function BattleManager:SendFailure() end

---Raises a custom event, which can trigger scripted behaviours in the room. Affects only this client.
---@param eventName string?
function BattleManager:SendPhaseCustomPreEvent(eventName) end

---Sets whether the local player's hero revives automatically during auto-battle.
---@param isAuto boolean
function BattleManager:SetAIAutoRebirth(isAuto) end

---Turns auto-battle on or off for the local player's hero. During a pause or dialogue, the change takes effect when the battle resumes.
---@param value boolean
function BattleManager:SetAutoFight(value) end

---Turns the automatic use of healing items on or off. The local player's hero uses them below the given HP percentage.
---@param canAutoUse boolean
---@param percent integer
function BattleManager:SetAutoUseHpItem(canAutoUse, percent) end

---Pauses or resumes the phase timers of an endless battle, including the countdown to the time limit. Affects only this client.
---@param isPause boolean
function BattleManager:SetClockPhaseTimeStatus(isPause) end

---Shows an icon next to the health bar of a boss or hero. Pass the same hash to the other methods to change or remove the icon.
---@param entityId integer
---@param hash integer
---@param icon string?
---@param tip string?
function BattleManager:SetEntityBuffSysMech(entityId, hash, icon, tip) end

---Enables or disables an icon added by `SetEntityBuffSysMech`. Disabled icons are greyed out and show the given tip.
---@param entityId integer
---@param hash integer
---@param isDisable boolean
---@param disableTip string?
function BattleManager:SetEntityBuffSysMechDisable(entityId, hash, isDisable, disableTip) end

---Shows an icon with a progress indicator on the boss bar. `progress` ranges from 0 to 1, and `hash` identifies the icon.
---@param entityId integer
---@param hash integer
---@param icon string?
---@param tip string?
---@param lblContent string?
---@param progress number
function BattleManager:SetEntityCycleSysMech(entityId, hash, icon, tip, lblContent, progress) end

---Sets the name shown above an NPC. Affects only this client.
---@param content string
---@param entityIndex integer
function BattleManager:SetNpcHudName(content, entityIndex) end

---Starts or ends a dialogue. During the dialogue, the battle clock stops on this client, and all monsters stop on all clients. Heroes can still lose HP.
---@param value boolean
function BattleManager:SetTalk(value) end

---Applies comma-separated attribute changes to the hero for the training session, replacing any previous changes.
---@param attrInfo string?
function BattleManager:SetTrainHeroAttr(attrInfo) end

---Shows or hides the icon of a battle mechanic. For monsters, only hiding is supported, because their icons appear automatically.
---@param entityId integer
---@param hash integer
---@param isShow boolean
function BattleManager:ShowEntityBuffSysMech(entityId, hash, isShow) end

---Starts a training session. In free practice (`Normal`), each call adds a monster.
---@param trainInfo string? Comma-separated values: training type, time limit in ms, monster id, attribute group id, monster level, id of a buff for the monster, 1 if every hit counts as a counter hit, 1 if attacks never miss, id of a second buff, and the attribute changes for the monster. If there are no attribute changes, the text must end with a comma.
function BattleManager:StartTrain(trainInfo) end

---Does nothing. Kept because scripts may still call it.
---@param uid int64|integer
---@param configId integer
---@param initSoulNum integer
function BattleManager:ToggleShapeShift(uid, configId, initSoulNum) end

---Adds a buff, optionally after a delay in ms. An entity id of 0 stands for the local player's hero.
---@param casterEntityId integer
---@param vitimEntityId integer
---@param buffId integer
---@param buffTime integer
---@param buffAddDelay integer
function BattleManager:ToolAddBuff(casterEntityId, vitimEntityId, buffId, buffTime, buffAddDelay) end

---@param type integer
---@param mainType integer
---@param subType integer
---@param attrChangeValue number
function BattleManager:ToolClearAndSetAttr(type, mainType, subType, attrChangeValue) end

---Disables the effect of a buff until ToolEnableBuff is called or another buff on the unit starts or ends. The remaining time of the buff continues to count down.
---@param vitimEntityId integer
---@param buffId integer
function BattleManager:ToolDisableBuff(vitimEntityId, buffId) end

---Enables a buff.
---@param vitimEntityId integer
---@param buffId integer
function BattleManager:ToolEnableBuff(vitimEntityId, buffId) end

---Starts the given phase of the room.
---@param phaseId integer
function BattleManager:ToolGotoDestPhase(phaseId) end

---Kills the enemies near the local player's hero, or near the current fighter of the player's team in a 3v3 battle.
function BattleManager:ToolKillAllMonster() end

---Kills the local player's hero, or the current fighter of the player's team in a 3v3 battle.
function BattleManager:ToolKillMySelf() end

---Kills all monsters owned by the local player's hero, or by the current fighter of the player's team in a 3v3 battle.
function BattleManager:ToolKillMySommon() end

---@param type integer 0 for the local player's hero, 1 for all visible monsters, 2 for all other heroes.
---@param mainType integer
---@param subType integer
---@param attrChangeValue number
function BattleManager:ToolModifyAttr(type, mainType, subType, attrChangeValue) end

---Revives the local player's hero, or the current fighter of the player's team in a 3v3 battle.
function BattleManager:ToolRebornMySelf() end

---Wins the battle and reports all monsters in the level as killed.
function BattleManager:ToolWinBattle() end

---Resets all skill cooldowns of the hero. Works only in a training session.
function BattleManager:TrainClearCD() end

---Sets the direction in which the skill in the given slot is aimed. A target cursor keeps moving in this direction until the direction is set to zero.
---@param slotId integer
---@param dir Vec2
function BattleManager:UpdateCursorDir(slotId, dir) end

---Sets the greed value of an endless battle on all clients. The format is "current:maximum".
---@param value string?
function BattleManager:UpdateGreedValue(value) end

---Sets the name shown above an NPC on all clients. The value has the format "name:entity id".
---@param value string?
function BattleManager:UpdateNpcHud(value) end

---Sends a hero's HP and shield to the scripted UI. The hero is identified by GetRoleId, not by GetUid.
---@param roleId int64|integer
---@param curHp integer
---@param maxHp integer
---@param shiled int64|integer
function BattleManager:UpdateRoleHpInfo(roleId, curHp, maxHp, shiled) end

---Uses the item with the given id. `args` is ignored.
---With (item, args): Requests the use of an item. The item takes effect once the server has approved it.
---@overload fun(self: BattleManager, item: any, ...: any)
---@param configId integer
---@param ... any
function BattleManager:UseItem(configId, ...) end

---Uses the first item of the given type.
---@param itemMainType BATTLEITEM_MAINTYPE|integer
---@param ... any
function BattleManager:UseItemOfType(itemMainType, ...) end

---@param data any
---@param callback (fun(obj: any))?
function BattleManager:VerifyBattle(data, callback) end

---Player data for the scripted UI.
---@class BattlePlayerUiInfo
---@overload fun(): BattlePlayerUiInfo
---@field curHp integer The current HP of the player's hero. In a team battle, it is 0 until the hero's first fight, and only updated while the hero is fighting.
---@field entityId integer
---@field headIcon string The player's icon, or empty for the default icon.
---@field isDead boolean Whether the player was defeated in an earlier round of a team battle. Always false in other modes.
---@field isRedSide boolean Whether the player is on the red team of a team battle. Always false in other modes.
---@field jobId integer
---@field level integer
---@field maxHp integer The maximum HP of the player's hero. In a team battle, it is 0 until the hero's first fight.
---@field name string?
---@field roleId int64
---@field seat integer
---@field shiled int64 The shield points of the player's hero. In a team battle, this is always the value from the start of the battle.
BattlePlayerUiInfo = {}

---@return string
function BattlePlayerUiInfo:GetRoleIdStr() end

---Unused by the game itself. Lua scripts can create it to store the data of an item button.
---@class BattlePropSolt
---@overload fun(): BattlePropSolt
---@field configId integer
---@field count integer
---@field slot BATTLE_PROP_SLOT
BattlePropSolt = {}

---The deterministic random number generator for everything that affects the battle state. It is static, so a process can only run one battle at a time.
---@class BattleRandom
---@field NonDeterministicRandomRange fun(arg1: integer, arg2: integer): integer Returns a random integer from the first argument (inclusive) to the second (exclusive). Only for visuals.
---@field m_FrameRandomInfo System.TextList Unused. `SetSeed` clears the list, but nothing adds to it.
BattleRandom = {}

---Returns how many random numbers have been generated since the seed was set.
---@return integer
function BattleRandom.GetRandomNum() end

---@return integer
function BattleRandom.GetSeed() end

---Returns a random point in a ring around the origin, truncated to whole units. The radii are in thousandths of a unit. If isBattleRandom is false, the point is not deterministic, so use it only for visuals.
---@param minR integer
---@param maxR integer
---@param isBattleRandom boolean
---@return any
function BattleRandom.InsideUnitCircle(minR, maxR, isBattleRandom) end

---Returns a random integer from 0 (inclusive) to max (exclusive). If max is negative, the result is 0 or negative. If max is 0, returns 0 without advancing the random sequence.
---@param max integer
---@return integer
function BattleRandom.Random(max) end

---Returns a random integer from min (inclusive) to max (exclusive). If they are equal, returns min and does not advance the random sequence.
---@param min integer
---@param max integer
---@return integer
function BattleRandom.RandomRange(min, max) end

---Returns true with the given probability, with a precision of 1/1000. Always consumes exactly one random number.
---@param value FFactor
---@return boolean
function BattleRandom.RandomRate(value) end

---Returns a random index into the list, weighted by the list's values. The first index is 0, so add 1 for a Lua table. Returns -1 if the list is empty, or if all values are 0.
---@param weights System.IntList?
---@return integer
function BattleRandom.RandomWeight(weights) end

---@param seed integer
function BattleRandom.SetSeed(seed) end

---Collects each player's statistics until the battle ends.
---Damage is part of the checksum, so it must only be added during logic steps.
---@class BattleStatistics
---@overload fun(players: any[]): BattleStatistics
BattleStatistics = {}

---Increments the hero's cast count for the skill in training mode. The hash is unused.
---@param skillId integer
---@param skillUnitFreeHash integer
function BattleStatistics:AccTrainHeroFreeSkill(skillId, skillUnitFreeHash) end

---Records damage dealt to a training monster by a skill. entityId identifies the monster.
---@param entityId integer
---@param skillId integer
---@param value int64|integer
function BattleStatistics:AccTrainHeroSkillDamage(entityId, skillId, value) end

---@param entityId integer
---@param value int64|integer
function BattleStatistics:AccTrainMonsterTotalHurt(entityId, value) end

---In tavern battles, replaces the uid of a character with the uid of the player who controls it.
---@param uid int64|integer
---@return int64
function BattleStatistics:AccumulatPlayerNum(uid) end

---Records how long the hero was alive before first becoming enraged, in ms.
---@param uid int64|integer
---@param value integer
function BattleStatistics:AccumulateAngryActivateSecTime(uid, value) end

---Adds the hero's rage regeneration rate, in points per minute, to the statistics. Called each time the hero enters the rage state.
---@param uid int64|integer
---@param value integer
function BattleStatistics:AccumulateAngryRecoverIntTotal(uid, value) end

---@param uid int64|integer
---@param value integer
function BattleStatistics:AccumulateAngryTimeIntTotal(uid, value) end

---@param uid int64|integer
---@param value integer
function BattleStatistics:AccumulateAttackCount(uid, value) end

---@param uid int64|integer
---@param value int64|integer
function BattleStatistics:AccumulateBeCritAmount(uid, value) end

---@param uid int64|integer
---@param value integer
function BattleStatistics:AccumulateBeCritCount(uid, value) end

---@param uid int64|integer
---@param value int64|integer
function BattleStatistics:AccumulateBeHitAmount(uid, value) end

---@param uid int64|integer
---@param value integer
function BattleStatistics:AccumulateBeHitCount(uid, value) end

---@param uid int64|integer
---@param value integer
function BattleStatistics:AccumulateBeMissCount(uid, value) end

---@param uid int64|integer
---@param value int64|integer
function BattleStatistics:AccumulateCritAmount(uid, value) end

---@param uid int64|integer
---@param value integer
function BattleStatistics:AccumulateCritCount(uid, value) end

---@param uid int64|integer
---@param value integer
function BattleStatistics:AccumulateDeadCount(uid, value) end

---@param uid int64|integer
---@param value int64|integer
function BattleStatistics:AccumulateHurtAmount(uid, value) end

---@param uid int64|integer
---@param value int64|integer
function BattleStatistics:AccumulateHurtBossAmount(uid, value) end

---@param uid int64|integer
---@param value integer
function BattleStatistics:AccumulateMissCount(uid, value) end

---@param uid int64|integer
---@param value integer
function BattleStatistics:AccumulateRebornCount(uid, value) end

---Records the death of an entity. Returns false if the death was already recorded or the statistics are final.
---@param uid int64|integer
---@return boolean
function BattleStatistics:AddDeadEntity(uid) end

---@return List<PlayerStatistics>
function BattleStatistics:AllPlayers() end

function BattleStatistics:Dispose() end

---@return int64
function BattleStatistics:GetAllHurtAmount() end

---Returns how long the hero was alive before it first became enraged, in ms. Returns 0 if the hero has not been enraged yet.
---@param uid int64|integer
---@return int64
function BattleStatistics:GetAngryActivateSecTime(uid) end

---Returns the sum of the hero's rage regeneration rates, sampled each time the hero entered the rage state.
---@param uid int64|integer
---@return int64
function BattleStatistics:GetAngryRecoverIntTotal(uid) end

---@param uid int64|integer
---@return int64
function BattleStatistics:GetAngryTimeIntTotal(uid) end

---Returns the number of hits that the player has landed.
---@param uid int64|integer
---@return int64
function BattleStatistics:GetAttackCount(uid) end

---Returns the uids of all entities that have died, even if they were revived, in the order of their first deaths.
---@return List<int64>
function BattleStatistics:GetBattleDeadEntityList() end

---@return integer
function BattleStatistics:GetBattleStartTime() end

---Returns the duration of the battle in ms, or 0 if the battle has not ended yet.
---@return integer
function BattleStatistics:GetBattleTime() end

---@param uid int64|integer
---@return int64
function BattleStatistics:GetBeCritAmount(uid) end

---@param uid int64|integer
---@return int64
function BattleStatistics:GetBeCritCount(uid) end

---@param uid int64|integer
---@return int64
function BattleStatistics:GetBeHitAmount(uid) end

---@param uid int64|integer
---@return int64
function BattleStatistics:GetBeHitCount(uid) end

---@param uid int64|integer
---@return int64
function BattleStatistics:GetBeMissCount(uid) end

---@param uid int64|integer
---@return int64
function BattleStatistics:GetCritAmount(uid) end

---@param uid int64|integer
---@return int64
function BattleStatistics:GetCritCount(uid) end

---@param uid int64|integer
---@return int64
function BattleStatistics:GetDeadCount(uid) end

---Returns the local player's final grade: 1 plus the number of rank conditions that were met. The grade can exceed the highest value of `BATTLE_SCORE`.
---@return integer
function BattleStatistics:GetFinalRate() end

---@param roleId int64|integer
---@return integer
function BattleStatistics:GetFinalRateByVerify(roleId) end

---@param uid int64|integer
---@return int64
function BattleStatistics:GetHurtAmount(uid) end

---Returns the damage that the player has dealt to bosses, excluding damage over time.
---@param uid int64|integer
---@return int64
function BattleStatistics:GetHurtBossAmount(uid) end

---@param uid int64|integer
---@return int64
function BattleStatistics:GetMissCount(uid) end

---Returns how many times the hero was revived with a revive coin. Revivals by scripts are not counted.
---@param uid int64|integer
---@return int64
function BattleStatistics:GetRebornCount(uid) end

---Returns the local player's result for each rank condition of the level.
---@return List<LevelScoreRank>
function BattleStatistics:GetScoreRank() end

---Returns the player's result for each rank condition of the level, in the same order.
---@param player any
---@return List<LevelScoreRank>
function BattleStatistics:GetScoreRankByPlayer(player) end

---@param roleId int64|integer
---@return List<LevelScoreRank>?
function BattleStatistics:GetScoreRankByVerify(roleId) end

---Returns the total number of revive coins used by all players.
---@return integer
function BattleStatistics:GetTeamRebornNum() end

---@return int64
function BattleStatistics:GetTotalHurtAmount() end

---Returns the total damage that all players have dealt to bosses, excluding damage over time.
---@return int64
function BattleStatistics:GetTotalHurtBossAmount() end

---@param uid int64|integer
---@return boolean
function BattleStatistics:IsDeath(uid) end

---@return boolean
function BattleStatistics:IsWinBattle() end

---Makes the statistics final. Later events do not change them.
function BattleStatistics:SetBattleFinish() end

---Unused. The battle time is measured from the creation of this object.
function BattleStatistics:SetBattleStart() end

function BattleStatistics:WinBattle() end

---An image in memory with three bytes per pixel (red, green, blue). The first row is at the top.
---@class Bitmap
---@overload fun(width: integer, height: integer, rgb: string): Bitmap
---@field Height integer
---@field Rgb string
---@field Width integer
Bitmap = {}

---Returns a copy of a region of the image. The region is clipped to the image bounds.
---@param x integer
---@param y integer
---@param width integer
---@param height integer
---@return Bitmap
function Bitmap:Crop(x, y, width, height) end

---Encodes the image as a JPEG file with a quality from 1 to 100.
---@param quality? integer
---@return string
function Bitmap:ToJpeg(quality) end

---Encodes the image as a PNG file.
---@return string
function Bitmap:ToPng() end

---An axis-aligned box in world space.
---@class Bounds
---@overload fun(Center: Vec3, Size: Vec3): Bounds
---@field Center Vec3
---@field Size Vec3
Bounds = {}

---@param p Vec3
---@return boolean
function Bounds:Contains(p) end

---@class Button: Control
---@overload fun(): Button
---@field Click Signal
---@field Key Key The key that presses the button.
Button = {}

---A camera that looks along the z axis of its object. It also works in headless mode.
---@class Camera: Component
---@overload fun(): Camera
---@field BackgroundImage Sprite?
---@field CullingMask integer A bit mask of the layers that are visible to the camera.
---@field Far number
---@field FieldOfView number The vertical field of view in degrees.
---@field Near number
---@field OrthographicSize number Half the height of the view in metres for an orthographic camera, or 0 for a perspective camera.
---@field ReplaceBackground boolean Whether to replace the sky, backdrop and floor with solid black, or with `BackgroundImage` if it is set.
---@field SortOrder integer Cameras with a higher order are drawn over the others.
Camera = {}

---Returns the ray from the camera through a screen position in pixels.
---@param screen Vec2
---@return Ray
function Camera:ScreenToRay(screen) end

---Converts a world position to screen pixels. z is the distance from the camera.
---@param world Vec3
---@return Vec3
function Camera:WorldToScreen(world) end

---Converts a world position to viewport coordinates: (0, 0) is bottom left, (1, 1) is top right. z is the distance from the camera, and is negative for points behind it.
---@param world Vec3
---@return Vec3
function Camera:WorldToViewport(world) end

---The root of a full-screen UI. Its layout is updated automatically whenever the UI is drawn or handles pointer input.
---@class Canvas: Component
---@overload fun(): Canvas
---@field Camera Camera The orthographic camera for the canvas. One world unit is one canvas unit.
---@field MatchWidthOrHeight number Defines how the canvas is scaled to the screen size: 0 keeps the reference width, 1 keeps the reference height, and values in between interpolate between the two.
---@field PointerFilter (fun(arg: SceneObject): boolean)? The function that decides which objects receive pointer events, or nil to allow all objects.
---@field ReferenceSize Vec2 The screen size for which the UI is designed, in canvas units.
---@field ScaleFactor number The number of screen pixels per canvas unit.
---@field ShowsWholeReferenceSize boolean Whether the canvas is scaled so that its reference size always fits on the screen, regardless of `MatchWidthOrHeight`.
---@field SortOrder integer Canvases with a higher order are drawn in front of the others.
Canvas = {}

---Returns whether an opaque image fills the screen, so that nothing behind the canvas is visible.
---@return boolean
function Canvas:CoversScreen() end

---Draws all visible objects, from back to front.
---@param renderer any
function Canvas:Draw(renderer) end

---Fills a list with the objects hit by a pointer at the given screen position, from front to back.
---@param screen Vec2
---@param hits System.ObjectList
function Canvas:HitTestAll(screen, hits) end

---Converts a screen position to a world position on the canvas.
---@param screen Vec2
---@return Vec3
function Canvas:ScreenToWorld(screen) end

---Clips the object and its children to the bounds of the object.
---@class ClipArea: UiComponent
---@overload fun(): ClipArea
ClipArea = {}

---Provides the duration of the current frame and the time since startup.
---Frame times are rounded down to whole milliseconds. The remainder is added to the next frame.
---@class Clock
---@field DeltaMs integer The scaled duration of this frame in ms.
---@field DeltaTime number The scaled duration of this frame in seconds.
---@field FrameNumber int64 The number of the current frame, starting at 1, or 0 before the first frame.
---@field Now number The scaled time since startup in seconds.
---@field NowMs int64 The scaled time since startup in ms.
---@field RealDeltaMs integer The real duration of this frame in ms.
---@field RealDeltaTime number The real duration of this frame in seconds.
---@field RealTime number The real time since startup in seconds. With a fixed time step, it advances by the same amount in every frame.
---@field RealTimeMs int64 The real time since startup in ms.
---@field TimeScale number The speed of the game relative to real time: 0 is paused, 1 is normal speed, and the maximum is 100. Changes take effect in the next frame.
Clock = {}

---Discards the fraction of a millisecond left over from earlier frames, to make the next frames reproducible.
function Clock.DiscardFractionalMs() end

---Converts ms to seconds. Converting the result back with `(int)(seconds * 1000)` always gives the original value.
---@param ms integer
---@return number
function Clock.MsToSeconds(ms) end

---A colour with components from 0 to 1.
---@class Color
---@overload fun(R: number, G: number, B: number, A?: number): Color
---@field A number
---@field B number
---@field G number
---@field R number
---@field Transparent Color
---@field White Color
Color = {}

---Creates a colour from a hexadecimal value such as 0xFF8000.
---@param rgb integer
---@param alpha? number
---@return Color
function Color.FromRgb(rgb, alpha) end

---@param a Color
---@param b Color
---@param fraction number
---@return Color
function Color.Lerp(a, b, fraction) end

---Returns the colour with its alpha multiplied by `alpha`.
---@param alpha number
---@return Color
function Color:MultiplyAlpha(alpha) end

---Parses "#rgb", "#rrggbb", "#rrggbbaa" or the name of a palette colour.
---@param text string?
---@return boolean
---@return Color
function Color.TryParse(text) end

---A component of a scene object. Derived classes override the event methods that they need.
---@class Component
---@field Enabled boolean
---@field EnabledInScene boolean Whether the component is alive and enabled, and its object is active in the scene.
---@field IsAlive boolean False after the component was destroyed.
---@field SceneObject SceneObject The object that the component belongs to. It never changes.
Component = {}

---Copies the settings of another component of the same type, but not its event handlers. Used by `Clone`.
---@param source Component
function Component:CopyFrom(source) end

---Removes the component from its object at the end of the frame.
function Component:Destroy() end

---Removes the component from its object immediately.
function Component:DestroyNow() end

---Reads the settings of the component from a scene file. The caller then warns about all settings that were not read.
---@param settings any
function Component:Read(settings) end

---Starts a coroutine and runs it immediately up to its first wait. It ends when the component is destroyed.
---@param steps any
---@return Coroutine
function Component:StartCoroutine(steps) end

---Stops all coroutines that this component has started.
function Component:StopCoroutines() end

---The base class of interactive UI elements that can receive keyboard focus.
---@class Control: UiComponent
---@field FocusGained Signal
---@field FocusLost Signal
---@field Interactable boolean Whether the control reacts to input. If false, the control is drawn semi-transparent.
Control = {}

function Control:Focus() end

---A sequence of steps that runs over several frames.
---@class Coroutine
---@field Error any The exception that ended the coroutine, or nil.
---@field IsDone boolean Whether the coroutine has finished, failed or been stopped.
Coroutine = {}

---Stops the coroutine at its current step.
function Coroutine:Stop() end

---@enum DAMAGE_ELEMENT_TYPE
DAMAGE_ELEMENT_TYPE = {
  None = 0,
  Ice = 1,
  Fire = 2,
  Light = 3,
  Dark = 4,
}

---@enum DAMAGE_TYPE
DAMAGE_TYPE = {
  None = 0,
  Physics = 1,
  Magic = 2,
}

---Draws debug lines in world space for one frame. Does nothing in headless mode.
---@class DebugDraw
DebugDraw = {}

---@param centre Vec3
---@param size Vec3
---@param color Color
function DebugDraw.Box(centre, size, color) end

---@param a Vec3
---@param b Vec3
---@param color Color
function DebugDraw.Line(a, b, color) end

---@param centre Vec3
---@param radius number
---@param color Color
function DebugDraw.Sphere(centre, radius, color) end

---An immediate-mode UI for debugging. Call its methods only in `OnDebugUi`. Positions are in pixels from the top left corner.
---@class DebugUi
DebugUi = {}

---@param rect Rect
---@param text? string
function DebugUi.Box(rect, text) end

---Draws a button. Returns whether it was clicked in this frame.
---@param rect Rect
---@param text string
---@return boolean
function DebugUi.Button(rect, text) end

---@param rect Rect
---@param text string
function DebugUi.Text(rect, text) end

---A dropdown list of strings. The selected string is shown in the `Label` on the same object.
---@class Dropdown: Control
---@overload fun(): Dropdown
---@field Changed ValueSignal<integer>
---@field Opened Signal Raised when the list has opened.
---@field Options System.TextList
---@field SelectedIndex integer
Dropdown = {}

---Selects an option without raising `Changed`.
---@param index integer
function Dropdown:SetWithoutSignal(index) end

---A dropdown that invokes a callback when its list opens.
---@class DropdownExpand: Component
---@overload fun(): DropdownExpand
---@field Dropdown Dropdown
---@field onOpen (fun())?
DropdownExpand = {}

function DropdownExpand:Clear() end

---The easing function of a tween. In starts slowly, Out ends slowly, and InOut does both.
---@enum Ease
Ease = {
  Linear = 0,
  In = 1,
  Out = 2,
  InOut = 3,
  InCircle = 4,
  OutCircle = 5,
  InOutCircle = 6,
  OutBack = 7,
  OutBounce = 8,
  OutElastic = 9,
  InSine = 10,
}

---A visual effect, as defined in its file.
---@class Effect: Prefab
---@overload fun(): Effect
---@field IsLooping boolean
---@field LengthMs integer
Effect = {}

---Finds the attachment points of a model for effects and HUD elements.
---@class EffectDot: Component
---@overload fun(): EffectDot
EffectDot = {}

---Returns the attachment point with the given name, or nil if it does not exist. Returns the model itself if the name is empty or "orign".
---@param model SceneObject?
---@param dot string?
---@return SceneObject?
function EffectDot.GetDotTrans(model, dot) end

---Plays an effect at the position of its object. Particles and trails are only computed when they are drawn.
---@class EffectInstance: Component
---@field Effect Effect?
---@field Ended Signal Raised when the effect has finished playing.
---@field IsLooping boolean
---@field IsPlaying boolean
---@field LengthMs integer The duration in ms, or the duration of one loop for looping effects.
---@field Paused boolean
---@field QualityLevel integer The current quality level. Parts that require a higher level are hidden.
---@field ScaleWithParents boolean Whether the scale of the parent objects also applies to the effect.
---@field Speed number
EffectInstance = {}

function EffectInstance:Restart() end

---Finds the points on a weapon to which effects can be attached.
---@class EquipDot: Component
---@overload fun(): EquipDot
EquipDot = {}

---@param model SceneObject?
---@param dot string?
---@return SceneObject?
function EquipDot.GetDotTrans(model, dot) end

---Forwards pointer events on an object to script callbacks.
---@class EventTriggerListener: Component
---@overload fun(): EventTriggerListener
---@field onBeginDrag (fun(go: SceneObject, data: Pointer))?
---@field onBeginLongPress (fun(go: SceneObject))?
---@field onClick (fun(go: SceneObject))?
---@field onDown (fun(go: SceneObject))?
---@field onDrag (fun(go: SceneObject, data: Pointer))?
---@field onEndDrag (fun(go: SceneObject, data: Pointer))?
---@field onEnter (fun(go: SceneObject))?
---@field onExit (fun(go: SceneObject))?
---@field onLongPress (fun(go: SceneObject))?
---@field onSelect (fun(go: SceneObject))?
---@field onUp (fun(go: SceneObject))?
---@field onUpdateSelect (fun(go: SceneObject))?
EventTriggerListener = {}

function EventTriggerListener:Clear() end

---Returns the listener component of an object. Adds one if it is missing.
---@param obj SceneObject
---@return EventTriggerListener
function EventTriggerListener.Get(obj) end

---A list of groups that can be expanded and collapsed. Click callbacks receive the one-based index of the group, not of the entry.
---@class ExpandCircularScrollView: UICircularScrollView
---@overload fun(): ExpandCircularScrollView
ExpandCircularScrollView = {}

---Shows groups that have only a header.
---With (counts, callBack): Shows a list of collapsed groups. The callback receives the item, the group number and the index within the group. The group header has index 0.
---@overload fun(self: ExpandCircularScrollView, counts: integer[], callBack: (fun(arg1: SceneObject, arg2: integer, arg3: integer))?)
---@param count integer
---@param callBack (fun(arg1: SceneObject, arg2: integer))?
function ExpandCircularScrollView:Init(count, callBack) end

---@param group integer
---@return boolean
function ExpandCircularScrollView:IsOpen(group) end

---@param group integer
---@param isOpen boolean
function ExpandCircularScrollView:SetOpen(group, isOpen) end

---A list that can show details below an entry. The row template needs two children: "Cell" for entries and "Tips" for details.
---@class ExpandTipsCircularScrollView: UICircularScrollView
---@overload fun(): ExpandTipsCircularScrollView
ExpandTipsCircularScrollView = {}

---Shows the details of an entry, or hides them if they are already visible. Index 0 hides all details.
---@param index integer
function ExpandTipsCircularScrollView:ShowTips(index) end

---A fraction for attribute values, rates, probabilities, scales and angles.
---Fractions are never reduced, because the battle checksum includes the numerator and the denominator. Arithmetic operators on two fractions first round both operands to four decimal places. The result has the larger of the two denominators.
---@class FFactor
---@overload fun(n: int64|integer): FFactor
---@overload fun(n: int64|integer, d: int64|integer): FFactor
---@field FF1p5 FFactor
---@field Inverse FFactor
---@field IsNegative boolean
---@field IsPositive boolean
---@field IsZero boolean
---@field den int64
---@field half FFactor
---@field integer integer The value truncated towards zero, or 0 if the denominator is 0.
---@field longValue int64 The value truncated towards zero, or 0 if the denominator is 0.
---@field mask_ int64
---@field nom int64
---@field one FFactor
---@field oneToHundred FFactor
---@field oneToHundredThousand FFactor
---@field oneToTenThousand FFactor
---@field pi FFactor
---@field roundInt integer The value rounded to an integer. Halves are rounded away from zero.
---@field safeInteger integer The value truncated towards zero. If it is greater than int.MaxValue, logs an error and returns int.MaxValue.
---@field single number The value as a float, rounded to four decimal places.
---@field speedCompareValue FFactor
---@field speedDecValue FFactor
---@field speedReducedValue FFactor
---@field threeToTen FFactor
---@field two FFactor
---@field twoPi FFactor
---@field upper_ int64
---@field vint any
---@field zero FFactor
---@operator add(int64|integer): FFactor
---@operator add(FFactor): FFactor
---@operator div(int64|integer): FFactor
---@operator div(FFactor): FFactor
---@operator mul(int64|integer): FFactor
---@operator mul(FFactor): FFactor
---@operator sub(int64|integer): FFactor
---@operator sub(FFactor): FFactor
---@operator unm: FFactor
FFactor = {}

---@param a FFactor
---@return FFactor
function FFactor.Abs(a) end

---@return FFactor
function FFactor:Clone() end

---Returns the larger of the two values, or `a` if they are equal.
---@param a FFactor
---@param b FFactor
---@return FFactor
function FFactor.Max(a, b) end

---Returns the smaller value, or b if they are equal.
---@param a FFactor
---@param b FFactor
---@return FFactor
function FFactor.Min(a, b) end

---@overload fun(n: integer, d: integer): FFactor
---@param n int64|integer
---@param d int64|integer
---@return FFactor
function FFactor.NewVFactor(n, d) end

---@param value number
---@param d int64|integer
---@return FFactor
function FFactor.NewVFactorD(value, d) end

---@param value number
---@param d integer
---@return FFactor
function FFactor.NewVFactorF(value, d) end

---@param value number
---@return FFactor
function FFactor.NewVFactorF1000(value) end

---Repeatedly halves the numerator and the denominator until at least one of them fits in 24 bits. This can change the value slightly.
function FFactor:strip() end

---@enum FRAMESYNC_MODE
FRAMESYNC_MODE = {
  None = 0,
  ---Used only by tests. Runs the battle locally and ignores the player's commands.
  LocalTest = 1,
  ---Used for single-player battles. The client simulates them locally, even if it is connected to a server.
  LocalFrameSync = 2,
  ServerFrameSync = 3,
  RecordFrameSync = 4,
  VerifyFrameSync = 5,
}

---The side from which an `Image` is filled. In `Clock` mode, the image disappears clockwise from the top as the fill amount decreases.
---@enum FillMode
FillMode = {
  None = 0,
  Left = 1,
  Right = 2,
  Up = 3,
  Down = 4,
  Clock = 5,
}

---A list that snaps to pages. Each page is as tall as the visible area. Page numbers start at 1.
---@class FlipPageCircularScrollView: UICircularScrollView
---@overload fun(): FlipPageCircularScrollView
---@field Page integer
---@field onPageChange (fun(obj: integer))?
FlipPageCircularScrollView = {}

---@param page integer
function FlipPageCircularScrollView:SetPage(page) end

---Keeps a UI object at the screen position of an object in the world.
---@class FollowTarget: UiComponent
---@overload fun(): FollowTarget
---@field Camera Camera? The camera that renders the target, or nil for the main camera.
---@field Offset Vec3 The offset from the target in world space.
---@field Target SceneObject?
FollowTarget = {}

---Gives UI scripts access to resources, the configuration tables and the current battle.
---Load the tables first, with `LoadTables` or by entering a battle.
---@class GameApi
GameApi = {}

---Returns whether living enemies remain in the room, but only in the scene layer that the local player cannot see.
---@return boolean
function GameApi.AreEnemiesOnlyInHiddenLayer() end

---Prevents missing files from being downloaded on demand, which would freeze the game until the server responds.
function GameApi.DisableOnDemandDownloads() end

---Returns the role id of a player who is waiting at a portal for the other players, or nil if there is none. Returns the local player if several players are waiting, for example at different portals.
---@return int64?
function GameApi.FindRoleIdOfPlayerAtPortal() end

---Returns the type, id and count of each reward that the server has granted the local player for the battle.
---@return integer[][]
function GameApi.GetBattleRewards() end

---@param buffId integer
---@return string?
function GameApi.GetBuffNameKey(buffId) end

---Returns the grade of the reward chest that the player gets for the given greed value.
---@param greed integer
---@return integer
function GameApi.GetChestGradeForGreed(greed) end

---Returns the type, id and count of each reward in a chest of the given grade.
---@param grade integer
---@return integer[][]
function GameApi.GetChestRewards(grade) end

---Returns the checksum of the loaded tables, or an empty string if no tables are loaded.
---@return string
function GameApi.GetConfigVersion() end

---Returns the localization key for the name of an item that can be dropped.
---@param type DROP_TYPE|integer
---@param id integer
---@return string?
function GameApi.GetDropNameKey(type, id) end

---Returns the simulated time since the start of the battle in ms, including the time spent in dialogues.
---@return integer
function GameApi.GetElapsedSimulationMs() end

---Returns the greed that players gain for clearing a stage of the endless battle, or 0 if the stage does not exist. Greed is the score that determines the reward chest.
---@param depth integer
---@return integer
function GameApi.GetGreedGainForDepth(depth) end

---Returns the role id of the local player, even if the player's hero is not in the scene.
---@return int64
function GameApi.GetLocalRoleId() end

---Returns the maximum greed value for a reward chest of the given grade, or 0 if the grade does not exist.
---@param grade integer
---@return integer
function GameApi.GetMaxGreedForChestGrade(grade) end

---Returns the name of a player in the current battle. It can contain tags, so call `Label.EscapeTags` before showing it in a label.
---@param roleId int64|integer
---@return string?
function GameApi.GetPlayerName(roleId) end

---Returns the thresholds of the level's rank conditions. The unit of a threshold depends on its condition.
---@param levelId integer
---@return integer[]
function GameApi.GetRankConditionThresholds(levelId) end

---Returns the remaining battle time in ms, or nil if the battle has no time limit.
---@return integer?
function GameApi.GetRemainingTimeMs() end

---Returns the level id of a battle setup, or 0 if the setup does not exist.
---@param setup string
---@return integer
function GameApi.GetSetupLevelId(setup) end

---@param skillId integer
---@return string?
function GameApi.GetSkillNameKey(skillId) end

---Returns the time limit of the battle in ms. In PvP, this is the time limit of one round.
---@return integer
function GameApi.GetTimeLimitMs() end

---Returns a hero's visible buffs. Each entry contains the buff id, the skill id and the stack count.
---@param entityId integer
---@return integer[][]
function GameApi.GetVisibleBuffs(entityId) end

---Returns whether the hero has a buff with this id that ends soon, so that its icon should blink.
---@param entityId integer
---@param buffId integer
---@return boolean
function GameApi.IsBuffExpiring(entityId, buffId) end

---Returns whether heroes can cast skills. Returns false during countdowns, room changes, dialogues and pauses.
---@return boolean
function GameApi.IsFightRunning() end

---Returns whether the players have already chosen the given buff as a gift in the current endless battle.
---@param buffId integer
---@return boolean
function GameApi.IsGiftChosen(buffId) end

---@return boolean
function GameApi.IsPausedByServer() end

---@return boolean
function GameApi.IsPvp() end

---@generic T
---@param path string
---@param type T
---@return Asset?
function GameApi.Load(path, type) end

---Loads the icon of a buff for the hero's buff bar.
---@param buffId integer
---@param skillId integer
---@return Sprite?
function GameApi.LoadBuffIcon(buffId, skillId) end

---@param icon string?
---@return Sprite?
function GameApi.LoadBuffIconByName(icon) end

---@param monsterId integer
---@return Sprite?
function GameApi.LoadMonsterIcon(monsterId) end

---@param skillId integer
---@return Sprite?
function GameApi.LoadSkillIcon(skillId) end

---Loads the configuration tables. The callback is invoked even if loading fails. In that case, the error is reported when a battle is entered.
---@param callback fun()
function GameApi.LoadTables(callback) end

---Limits pointer input to the objects that the current tutorial step allows.
---@class GameGraphicRaycaster: Component
---@overload fun(): GameGraphicRaycaster
---@field IsGuideFilter boolean
GameGraphicRaycaster = {}

---The main component of the game. It starts the Lua scripts and provides functions for them.
---@class GameMain: Component
---@overload fun(): GameMain
---@overload fun(): GameMain
---@field HasScriptedUI boolean False if there is no scripted UI. Calls to `GameLuaBridge` then do nothing.
---@field Instance GameMain?
---@field LaunchOptions LaunchOptions
GameMain = {}

---Adds a component that the caller must bind to a Lua table.
---@return LuaBehaviour
function GameMain:AddLuaBehaviour() end

---Compares the database with the JSON source files. Spreads the work over several frames.
function GameMain:CheckBattleDB() end

function GameMain:ClearBattleConfig() end

function GameMain:EndLateUpdate() end

---Checks whether a URL or path can be read. Also works for files inside the application package.
---@param path string
---@param existCallBack (fun(obj: boolean))?
function GameMain:ExistInAndroid(path, existCallBack) end

---Called on the verification server when Lua has loaded the configuration tables.
function GameMain:FinishLoadConfig() end

---Returns the current Lua state, or nil while it is being replaced.
---@return any
function GameMain:GetLua() end

---@param name string
---@return LuaBehaviour?
function GameMain:GetLuaBehaviour(name) end

---@return integer
function GameMain:GetNotchHeight() end

---@param callBack (fun())?
function GameMain:InitBattleConfig(callBack) end

---Loads the configuration tables and logs how much memory they use.
---@param isMessagePack boolean Whether rows are read from the database on first use instead of immediately.
function GameMain:InitBattleConfigTest(isMessagePack) end

---@return boolean
function GameMain:IsNetworkConnect() end

---Loads an asset bundle from a URL or path. The callback receives nil if this fails.
---@param path string
---@param onLoadFinished (fun(obj: AssetPack))?
---@param fileCompress boolean
function GameMain:LoadAssetBundleCor(path, onLoadFinished, fileCompress) end

---@param oaidStr string?
function GameMain:OnGetAdvertisingId(oaidStr) end

function GameMain:QuitGame() end

---@param name string
function GameMain:RemoveLuaBehavious(name) end

---Does nothing. Platforms that have an advertising identifier call `OnGetAdvertisingId` on their own.
function GameMain:ReqAdvertisingId() end

---Calls the script function that repairs corrupted resources. The call is delayed until the next frame, because the caller is still loading the corrupted resource.
function GameMain:RequestResourceRepair() end

---Restarts the game and reloads asset bundles and scripts.
function GameMain:RestartGameMain() end

---Gives scripts access to the store SDK (account, payment, exit), the voice chat and device information.
---@class GameSdkManager
---@field Inited boolean
---@field Logined boolean Whether the player is logged in. After a logout in the store's UI, this stays true until the scripts call `LogoutSDK`.
---@field TolvoIMInited boolean
---@field TolvoIMLogined boolean
---@field TolvoTalkInited boolean
GameSdkManager = {}

---@param groupKey string
---@return boolean
function GameSdkManager.AddChatGroup(groupKey) end

---@return integer
function GameSdkManager.Age() end

---Does nothing, because no supported store SDK needs to be notified when the game is paused.
---@param isPause boolean
function GameSdkManager.ApplicationPause(isPause) end

---@param loginCallBack (fun(obj: boolean))?
function GameSdkManager.AutoLogin(loginCallBack) end

---@param msg string
---@param roleId string
---@param roleLevel string
---@param callBack (fun(arg1: integer, arg2: integer))?
function GameSdkManager.CheckChatValid(msg, roleId, roleLevel, callBack) end

---@param callback (fun(obj: boolean))?
function GameSdkManager.CheckRechargeSafe(callback) end

---@param checkCallback (fun(obj: boolean))?
function GameSdkManager.CheckVersionUpdate(checkCallback) end

---Has no effect.
---@param serverId string
---@param accountId string
---@param roleId string
function GameSdkManager.EnterGameComplete(serverId, accountId, roleId) end

function GameSdkManager.Exit() end

---@param words string
---@param callback (fun(arg1: integer, arg2: string))?
function GameSdkManager.FilterBadWords(words, callback) end

---@param apiUrl string
---@param clubId string
---@param playerToken string
---@param tokenUrl string
---@param inviteCode string
---@param callback (fun(obj: boolean))?
function GameSdkManager.GathraBind(apiUrl, clubId, playerToken, tokenUrl, inviteCode, callback) end

---Has no effect.
---@param apiUrl string
---@param serverId string
function GameSdkManager.GathraEnterComplete(apiUrl, serverId) end

---@param serverId string
---@param clubId string
---@param callback (fun(obj: boolean))?
function GameSdkManager.GathraQueryBind(serverId, clubId, callback) end

---@param callback (fun(obj: boolean))?
function GameSdkManager.GetCertificationInfo(callback) end

---Returns a one-line description of the device for reports.
---@return string
function GameSdkManager.GetDevInfo() end

---@return string
function GameSdkManager.GetDeviceInfo() end

---@return string
function GameSdkManager.GetDrelkaLoginType() end

---@return integer
function GameSdkManager.GetLoginType() end

---@param ip string
---@return string
function GameSdkManager.GetNativeIP(ip) end

---@return string
function GameSdkManager.GetNettType() end

---Returns 1 for Wi-Fi or Ethernet, 2 for a mobile network, or 0 if offline.
---@return integer
function GameSdkManager.GetNetworkType() end

---Returns the account id, or an empty string before the first login. `defaultAccount` is ignored.
---@param defaultAccount string?
---@return string
function GameSdkManager.GetOpenId(defaultAccount) end

---@param defaultChannelId string
---@return string
function GameSdkManager.GetPlatform(defaultChannelId) end

---@return string
function GameSdkManager.GetPlayerId() end

---Has no effect.
---@param callback (fun(arg1: boolean, arg2: string, arg3: string))?
function GameSdkManager.GetPolicyCheckPopFlag(callback) end

---@param callBack (fun(obj: boolean))?
function GameSdkManager.GetRemainderPlayData(callBack) end

---@return integer
function GameSdkManager.GetRemainderPlayTimeLimitStatus() end

---@return string
function GameSdkManager.GetRemainderPlayTimeLimitType() end

---@return string
function GameSdkManager.GetSessionId() end

---@return string
function GameSdkManager.GetToken() end

---@param roomId string
---@param callback (fun(arg1: boolean, arg2: string))?
function GameSdkManager.GetTolvimForbidden(roomId, callback) end

---@return boolean
function GameSdkManager.HasRemainderPlayTime() end

---Has no effect.
---@param eventName string
---@param properties any A dictionary or a Lua table.
function GameSdkManager.HttpDataAnalyses(eventName, properties) end

---@param initCallBack (fun(obj: boolean))?
function GameSdkManager.Init(initCallBack) end

---Has no effect.
---@param key string
---@param secret string
function GameSdkManager.InitTolvimClient(key, secret) end

---Initializes voice chat. If the key or secret is nil or empty, falls back to the value in the built-in PlatformConfig file.
---@param key string?
---@param secret string?
function GameSdkManager.InitTolvoTalk(key, secret) end

---@param words string
---@param callback (fun(arg1: integer, arg2: boolean))?
function GameSdkManager.IsBadWords(words, callback) end

---@return boolean
function GameSdkManager.IsChildren() end

---@return boolean
function GameSdkManager.IsFinishCertification() end

---@return boolean
function GameSdkManager.IsFinishRealNameVerify() end

---@return boolean
function GameSdkManager.IsGathraInstalled() end

---@return boolean
function GameSdkManager.IsNeedRealNameVerify() end

---@return boolean
function GameSdkManager.IsNetworkConnected() end

---@return boolean
function GameSdkManager.IsSupportAutoLogin() end

---@return boolean
function GameSdkManager.IsSupportEnterAccount() end

---@return boolean
function GameSdkManager.IsSupportExitGame() end

---@return boolean
function GameSdkManager.IsSupportFeedback() end

---@return boolean
function GameSdkManager.IsSupportLogout() end

---@return boolean
function GameSdkManager.IsSupportSDKFloatView() end

---@return boolean
function GameSdkManager.IsTailSDKPackage() end

---@return boolean
function GameSdkManager.IsUserCenterVisible() end

---@param roomId string
---@param callback (fun(obj: integer))?
function GameSdkManager.JoinTolvimChatRoom(roomId, callback) end

---@param uId string
---@param roomId string
---@return boolean
function GameSdkManager.JoinTolvoTalk(uId, roomId) end

---@param roomId string
---@param callback (fun(obj: integer))?
function GameSdkManager.LeaveTolvimChatRoom(roomId, callback) end

---@return boolean
function GameSdkManager.LeaveTolvoTalk() end

---@param loginCallBack (fun(arg1: boolean, arg2: integer, arg3: string))?
function GameSdkManager.Login(loginCallBack) end

---@param userId string
---@param callback (fun(obj: integer))?
function GameSdkManager.LoginTolvim(userId, callback) end

---@param isSDKCallback boolean True if the store has already logged the player out. In this case, only the local state is updated.
function GameSdkManager.LogoutSDK(isSDKCallback) end

---Has no effect.
function GameSdkManager.LogoutTolvim() end

---Has no effect.
function GameSdkManager.OpenAgeTips() end

---Has no effect.
---@param serverId string
---@param playerId string
---@param roleId string
---@param level integer
---@param amount integer
---@param days integer
function GameSdkManager.OpenFeedback(serverId, playerId, roleId, level, amount, days) end

---Has no effect.
---@param url string
function GameSdkManager.OpenGathraApp(url) end

---Has no effect.
---@param webUrl string
function GameSdkManager.OpenGathraWebUrl(webUrl) end

---Has no effect.
---@param serviceUrl string
---@param playerId string
function GameSdkManager.OpenOnlineService(serviceUrl, playerId) end

---Has no effect.
---@param vipServiceUrl string
---@param serverId integer
---@param roleName string
---@param roleId integer
function GameSdkManager.OpenVipService(vipServiceUrl, serverId, roleName, roleId) end

---Does nothing, because the store also requires information about the player's character. Use the overload with `roleInfo`.
---With (payProperties, roleInfo, purchaseCallback): Buys a product. This is the only overload that charges the player. The callback is not called if the player cancels.
---With (playerId, orderId, produceId, produceName, producePrice, priceUnit, attach, noticeUrl, purchaseCallback): Always fails, because the store also requires information about the player's character. Use the overload with `roleInfo`.
---@overload fun(payProperties: table, roleInfo: table, purchaseCallback: (fun(arg1: boolean, arg2: string))?)
---@overload fun(playerId: string, orderId: string, produceId: string, produceName: string, producePrice: integer, priceUnit: string, attach: string, noticeUrl: string, purchaseCallback: (fun(arg1: boolean, arg2: integer))?)
---@param payProperties table
---@param purchaseCallback (fun(arg1: boolean, arg2: string))?
function GameSdkManager.PurchaseProduct(payProperties, purchaseCallback) end

---Has no effect.
function GameSdkManager.RegistrationPushID() end

---Has no effect.
---@param callback (fun())?
function GameSdkManager.SDKAgreementUpdate(callback) end

---Shows the store's exit dialog. If the player confirms, the application closes. If the store has no exit dialog, calls the callback with false.
---@param callback (fun(obj: boolean))?
function GameSdkManager.SDKExitGame(callback) end

---@param callback (fun(obj: boolean))?
function GameSdkManager.SDKHideFloatView(callback) end

---@param callback (fun(obj: boolean))?
function GameSdkManager.SDKRequestADPermission(callback) end

---@param shareSceneType integer
---@param infoStr string
---@param thumbImageData string?
---@param imageData string?
---@param callback (fun(obj: boolean))?
function GameSdkManager.SDKShareImage(shareSceneType, infoStr, thumbImageData, imageData, callback) end

---@param shareSceneType integer
---@param programId string
---@param title string
---@param desc string
---@param url string
---@param thumbImageData string?
---@param callback (fun(obj: boolean))?
function GameSdkManager.SDKShareMiniProgram(shareSceneType, programId, title, desc, url, thumbImageData, callback) end

---@param sharePlatformType integer
---@return boolean
function GameSdkManager.SDKShareToolInstalled(sharePlatformType) end

---@param shareSceneType integer
---@param title string
---@param linkURL string
---@param desc string
---@param thumbImageData string?
---@param infoStr string
---@param callback (fun(obj: boolean))?
function GameSdkManager.SDKShareURL(shareSceneType, title, linkURL, desc, thumbImageData, infoStr, callback) end

---@param callback (fun(obj: boolean))?
function GameSdkManager.SDKShowFloatView(callback) end

---Has no effect.
function GameSdkManager.SDKShowPrivacySpecificationCollection() end

---Has no effect.
function GameSdkManager.SDKShowPrivacySpecificationPermission() end

---Has no effect.
function GameSdkManager.SDKShowPrivacySpecificationThirdPartyShare() end

---@param callBack (fun(obj: boolean))?
function GameSdkManager.SDKShowProtocolConfirmView(callBack) end

---@param callback (fun(obj: boolean))?
function GameSdkManager.SDKShowRealPersonPhonePanel(callback) end

---@param callback (fun(obj: boolean))?
function GameSdkManager.SDkShowMinorsParentalAuthorizationPanel(callback) end

---With (eventID, eventValue, eventDesc): Unused. Forwards an event from the store SDK to the scripts. Unknown event ids are ignored.
---@overload fun(eventID: integer, eventValue: integer, eventDesc: string)
---@param data string An `EventData` as JSON.
function GameSdkManager.SdkEventCallback(data) end

---@param recvId string
---@param isPrivate boolean
---@param content string
---@param senderId string
---@param senderName string
---@param serverId string
---@param senderAmount string
---@param senderLevel string
---@param callback (fun(arg1: integer, arg2: int64))?
function GameSdkManager.SendTolvimTextMessage(recvId, isPrivate, content, senderId, senderName, serverId, senderAmount, senderLevel, callback) end

---Has no effect.
---@param msg string
function GameSdkManager.SetAlias(msg) end

---Has no effect.
---@param num integer
function GameSdkManager.SetBadgeNum(num) end

---Has no effect.
---@param roleName string
---@param serverId string
function GameSdkManager.SetTolvimUserInfo(roleName, serverId) end

function GameSdkManager.ShowAgreement() end

function GameSdkManager.ShowPrivacy() end

---Has no effect.
function GameSdkManager.ShowPrivacySpecificationPersonalAccess() end

---@param callback (fun(obj: boolean))?
function GameSdkManager.ShowRealNameVerify(callback) end

---Has no effect.
function GameSdkManager.ShowUserCenter() end

---@param uId string
---@param status boolean True to listen to the other player.
function GameSdkManager.TolvoSetListenOtherVoice(uId, status) end

---@param status boolean True to mute the microphone.
function GameSdkManager.TolvoSetMicStatus(status) end

---@param uId string
---@param status boolean True to mute the other player's microphone.
function GameSdkManager.TolvoSetOtherMicStatus(uId, status) end

---@param status boolean True to mute the speaker.
function GameSdkManager.TolvoSetSpeakerStatus(status) end

---@param value integer
function GameSdkManager.TolvoSetSpeakerVolume(value) end

---@param eventType integer
---@param errorCode integer
---@param channelId string
---@param param string
function GameSdkManager.TolvoTalkListener(eventType, errorCode, channelId, param) end

function GameSdkManager.UnInitTolvoTalk() end

---@param updateCallback (fun(obj: boolean))?
function GameSdkManager.VersionUpdate(updateCallback) end

---A counter with a minimum and a maximum value.
---@class GameStatistics
---@overload fun(limitMin: int64|integer, limitMax: int64|integer): GameStatistics
---@field max int64
---@field min int64
---@field value int64
GameStatistics = {}

---@overload fun(self: GameStatistics, add: int64|integer)
function GameStatistics:Accumulate() end

function GameStatistics:Clear() end

---@overload fun(self: GameStatistics, v: integer)
function GameStatistics:Reduce() end

---Sets the value without checking the limits.
---@param v integer
function GameStatistics:Set(v) end

---Helper functions for the game and its Lua scripts. This file contains the hashing, encoding and string functions.
---@class GameUtil
---@field ASSETBUNDLE_LOAD boolean
---@field AnalysisTagDic any Time measurements by tag: the start time and the measured duration, both in seconds.
---@field BATTLE_EDITOR boolean
---@field DIRECT_BATTLE boolean
---@field GMRECORD_NOLOGIN boolean
---@field IsEditorAuditMode boolean
---@field IsGmBubbleEnable boolean
---@field IsQuilletPackage boolean
---@field IsSubPackage boolean
---@field IsUnitEditor boolean
---@field NIMBRA_ANDROID boolean
---@field NIMBRA_EDITOR boolean
---@field NIMBRA_IOS boolean
---@field NIMBRA_STANDALONE boolean
---@field NIMBRA_WEBGL boolean
---@field PLATFORM_NOSDK boolean
---@field ServerAddress string The game server address as "host:port". Set at startup.
---@field UNIT_EXTENSION_LOG boolean
---@field isDownloadFinish boolean False from the start of the background download until it succeeds.
---@field m_GraphicRaycasterHitList System.ObjectList The objects found by the last call to `GraphicRaycaster`, from front to back.
GameUtil = {}

---Returns the offsets of a camera shake. Each offset is roughly opposite to the previous one, and the last is zero.
---@param duration number The duration in seconds.
---@param strength Vec3 The maximum offset on each axis.
---@param vibrato? integer The number of offsets per second.
---@param randomness? number The maximum random deviation of the direction in degrees.
---@param fadeOut? boolean Whether the offsets become smaller over time.
---@return Vec3[]
function GameUtil.CaculateShakeKeys(duration, strength, vibrato, randomness, fadeOut) end

---Determines whether tables are loaded from the database or from JSON, and unpacks the database if necessary. Must be called before loading tables.
function GameUtil.CheckBattleConfig() end

---Does nothing, because scenes have no baked lightmaps.
function GameUtil.ClearSceneLightmap() end

---Copies a file from the package to the same relative path in the user data folder. Logs an error and returns false if this fails.
---@param relativePath string
---@return boolean
function GameUtil.CopyFromPackagedAssets(relativePath) end

---@param str string
---@return string
function GameUtil.CreateLowerMd5(str) end

---@param str string
---@return string
function GameUtil.CreateMd5(str) end

---@return string
function GameUtil.CurrentTimeStamp() end

---Decompresses LZMA data that starts with the encoder properties and the uncompressed size.
---@param bytes string
---@return string
---@return string
function GameUtil.DeCompressBytesLZMA(bytes) end

---Destroys the clip overrides of the object's animator, if there are any.
---@param obj SceneObject?
function GameUtil.DestroyAniController(obj) end

---Removes the callbacks from a UI object and its children, and optionally destroys the object. Keeps the callbacks of `PointerEvents` and `Joystick`.
---@param obj SceneObject?
---@param isDestroy boolean
function GameUtil.DestroyUIObj(obj, isDestroy) end

---Measures the round-trip time to a battle server in ms. The callback receives a negative value if this fails.
---@param addr string?
---@param callBack fun(obj: integer)
function GameUtil.DetectBattleNetwork(addr, callBack) end

---Replaces placeholders such as {0} in a string with the arguments. If an argument is missing, returns the string unchanged.
---@param locallan string
---@param ... any
---@return string
function GameUtil.FormatLanguageText(locallan, ...) end

---Unloads unused assets and frees memory.
function GameUtil.GCCollect() end

---Returns the resource folder in the application package.
---@return string
function GameUtil.GetAppContentResPath() end

---@return string
function GameUtil.GetBattleLogPath() end

---@param str string
---@return string
function GameUtil.GetBytes(str) end

---Returns the number of screen pixels per UI unit.
---@return number
function GameUtil.GetCanvasScalerFactor() end

---@return number
function GameUtil.GetCanvasScalerMatch() end

---@return string
function GameUtil.GetConfigVersion() end

---Returns the current Unix time in seconds, rounded to the nearest second.
---@return integer
function GameUtil.GetCurrentTimeStamp() end

---Returns the current Unix time in seconds. During daylight saving time, the result is usually one hour ahead.
---@return integer
function GameUtil.GetCurrentTimeUnix() end

---Returns the content of a text file, or nil if the file does not exist.
---@param path string
---@return string?
function GameUtil.GetFileString(path) end

---@return System.ObjectList
function GameUtil.GetGraphicRaycasterHitList() end

---Returns the target of the text link under the pointer, or an empty string.
---@param tmpText Label?
---@return string
function GameUtil.GetLinkContent(tmpText) end

---@param name string
---@return AssetPack?
function GameUtil.GetLoadedAB(name) end

---@param bytes integer[]
---@return string
function GameUtil.GetMd5(bytes) end

---@param mousePos Vec2
---@return Vec2
function GameUtil.GetMousePosInUI(mousePos) end

---Returns the current Unix time in ms.
---@return int64
function GameUtil.GetMsTimestamp() end

---@param bit integer
---@return integer
function GameUtil.GetNeg(bit) end

---@return string
function GameUtil.GetRecordLogPath() end

---@return string
function GameUtil.GetRecordPath() end

---Returns the folder for downloaded resources.
---@return string
function GameUtil.GetRuntimeResPath() end

---Returns the last completed step of the silent patch, a background download of missing files.
---@return ResourcesUpdater.SilentState
function GameUtil.GetSilentState() end

---Returns the MD5 hash of a string as lowercase hex digits. Bundle names and version lists depend on this format.
---@param str string
---@return string
function GameUtil.GetStrMd5(str) end

---Returns the resource folder in the application package. `filePrefix` is ignored.
---@param filePrefix? boolean
---@return string
function GameUtil.GetStreamingLoadUrl(filePrefix) end

---Finds a type by name, and loads its assembly if necessary. The namespace can be omitted for types of this project.
---@param typeDefine string?
---@return table?
function GameUtil.GetType(typeDefine) end

---@param viewPoint Vec2 The viewport position, from 0 to 1 on each axis.
---@return Vec2
function GameUtil.GetViewPointPos(viewPoint) end

---Finds the UI objects on a canvas that are under the pointer. Call `GetGraphicRaycasterHitList` to get the results.
---@param raycaster Component The canvas, or any other component on the same object.
---@param data Pointer
function GameUtil.GraphicRaycaster(raycaster, data) end

---@return boolean
function GameUtil.HasDownloadFinish() end

---Returns all matches of the pattern in the input, concatenated into one string.
---@param input string
---@param pam string
---@return string
function GameUtil.InpuRestrictions(input, pam) end

---@return boolean
function GameUtil.IsGameLogEnable() end

---@param format string
---@param array integer[]
---@return string
function GameUtil.Join(format, array) end

---@param data any The object to serialize.
---@param format integer 0 for compact, 1 for indented JSON.
---@return string
function GameUtil.JsonConvertSerializeObject(data, format) end

---@generic T
---@param content string
---@param type T
---@return any
function GameUtil.JsonConvertToObj(content, type) end

---Serializes an object to compact JSON. Circular references are omitted.
---@param data any
---@return string
function GameUtil.JsonConvertToString(data) end

---Stops all tweens of the given target at their current values.
---@param data any
function GameUtil.KillTween(data) end

---@param fullName string
---@return AssetPack?
function GameUtil.LoadABFromFile(fullName) end

---@generic T
---@param loadPath string
---@param type T
---@return Asset?
function GameUtil.LoadInternalAsset(loadPath, type) end

---@param str string
function GameUtil.Log(str) end

---@param str string
function GameUtil.LogError(str) end

---@param str string
function GameUtil.LogWarning(str) end

---Does nothing except log a warning, because videos are not supported.
---@param video string
---@param loop boolean
---@param volume number
---@param playerTrans SceneObject
function GameUtil.PlayVideo(video, loop, volume, playerTrans) end

function GameUtil.QuitApplication() end

---Reads a text file and trims leading whitespace.
---@param filePath string
---@return string
function GameUtil.ReadFile(filePath) end

---Writes a UTF-8 text file with a byte-order mark.
---@param data string
---@param path string
function GameUtil.SaveFile(data, path) end

---Enables or disables the engine log.
---@param enable boolean
function GameUtil.SetDebugLogEnable(enable) end

---@param isDownloading boolean Despite its name, true means that the download has finished.
function GameUtil.SetDownloadState(isDownloading) end

---Enables or disables the game log and saves the setting.
---@param isLogEnable boolean
function GameUtil.SetGameLogEnable(isLogEnable) end

---Enables or disables post-processing on the battle camera, or on the main camera if there is no battle. The vignette is only enabled if `isHigh` is true.
---@param enabled boolean
---@param isHigh boolean
function GameUtil.SetHighPostQuality(enabled, isHigh) end

---Limits the post-processing of a camera to the volumes on one layer.
---@param layer PostProcessing?
---@param name string
function GameUtil.SetPostProcessLayer(layer, name) end

---Has no effect: battle recordings are always written to the default folder.
---@param path string?
function GameUtil.SetRecordLogFullPath(path) end

---Logs all measurements, longest first.
function GameUtil.SortTimeAnalysis() end

---@param tag string
function GameUtil.StartTimeAnalysis(tag) end

---Returns a message with the time in seconds since `StartTimeAnalysis` was called for the tag.
---@param tag string
---@param isLog boolean
---@return string
function GameUtil.StopTimeAnalysis(tag, isLog) end

---Converts a Lua table to a dictionary of strings.
---@param table table
---@return System.TextMap
function GameUtil.TableToDict(table) end

---Formats a duration in seconds as hours, minutes and seconds. Whole days are dropped, so 25 hours becomes 01:00:00.
---@param value integer
---@param format? string
---@return string
function GameUtil.TimeParse(value, format) end

---Returns the description attribute of an enum member, or its name if it has none.
---@param enumeration any
---@return string
function GameUtil.ToDescription(enumeration) end

---Called by Lua on the verification server when the configuration tables are loaded.
function GameUtil.VerifyServerConfigLoadFinish() end

---@overload fun(mainCamera: Camera, pos: Vec3): Vec2
---@param pos Vec3
---@return Vec2
function GameUtil.WorldPositionToUI(pos) end

---Converts a world position to a UI position, using the battle camera. Returns zero if there is no battle camera.
---@param canvasPosition Vec3
---@return Vec3
function GameUtil.WorldToScreenPoint(canvasPosition) end

---Unpacks the database from the package. If this fails, all tables are loaded from JSON.
function GameUtil.WriteDbFiles() end

---Does nothing. The battle editor reads the same tables as the game.
function GameUtil.WriteEditorDbFiles() end

---@enum HUD_TYPE
HUD_TYPE = {
  HP = 0,
  SkillSing = 1,
  SkillCharge = 2,
  SkillSpell = 3,
  WarnCharge = 4,
  ---An exclamation mark that warns of an attack by the unit.
  WarnExMark = 5,
  ---The names of a monster's affixes.
  Word = 6,
  Name = 7,
  ---Unused. The element is empty.
  Title = 8,
  ---A label above a hero who is standing in a portal.
  Transform = 9,
  Reconnect = 10,
  ---Text and a progress bar that battle scripts show for a buff.
  Buff = 11,
  Bubblet = 12,
  ---The icons of newly added buffs, which are only shown briefly.
  BuffIcon = 13,
  ---A timer that counts seconds up or down.
  Countdown = 14,
  Tip = 15,
  CircleCountdown = 16,
  ---A warning with an icon, text and a progress bar, shown by battle scripts.
  StatusWarn = 17,
  ---The stack count of a buff that this unit has applied to itself or to another unit.
  BuffCount = 18,
  TextCountdown = 19,
  Energy = 20,
}

---Creates HTTP requests. URLs can also refer to local files. See `VirtualFileSystem`.
---@class Http
Http = {}

---Appends a relative path to a base URL and escapes special characters in the path.
---@param root string?
---@param path string
---@return string
function Http.BuildUrl(root, path) end

---Downloads a file and blocks until it is complete. The folder is created if necessary. If the download fails, an existing file remains unchanged.
---@param address string
---@param file string
---@return boolean
---@return string
function Http.Download(address, file) end

---@param address string
---@return HttpRequest
function Http.Get(address) end

---@param address string
---@return HttpRequest
function Http.Head(address) end

---@param address string The URL to send the request to.
---@param body string The request body.
---@param type string The media type of the body, such as "application/json".
---@return HttpRequest
function Http.Post(address, body, type) end

---An HTTP request and its response. Call `Send` to send the request. Waiting for the request in a coroutine also sends it.
---@class HttpRequest
---@field Error string The error message, or an empty string if the request succeeded. A status of 400 or above is an error.
---@field HasFileWriteError boolean Whether the request failed because the response could not be written to the file.
---@field IsDone boolean
---@field ReceivedBytes int64 The number of body bytes received so far.
---@field ResponseBody string The response body, available when `IsDone` is true. Always empty if the body is written to a file.
---@field Status integer The HTTP status, or 0 if there was no response.
---@field Text string The response body, decoded as UTF-8.
HttpRequest = {}

---Aborts the request, which then fails with an error.
function HttpRequest:Abort() end

---Aborts the request if it is still running, and releases the response body.
function HttpRequest:Dispose() end

---Returns a response header, or nil if it is missing.
---@param name string
---@return string?
function HttpRequest:GetResponseHeader(name) end

function HttpRequest:Send() end

---Sets the time in seconds after which the request fails if the server sends no data. The default is 30.
---@param seconds number
---@return HttpRequest
function HttpRequest:SetIdleTimeout(seconds) end

---Sets the maximum size of the response body. The request fails if the body is larger.
---@param bytes int64|integer
---@return HttpRequest
function HttpRequest:SetMaxResponseBytes(bytes) end

---Writes the body to a file instead of memory. Status 200 replaces the file, and status 206 (partial content) appends to it. Other responses do not change the file.
---@param path string
---@return HttpRequest
function HttpRequest:SetOutputFile(path) end

---Requests only a range of bytes. `last` is inclusive, and -1 extends the range to the end of the file.
---@param from int64|integer
---@param last? int64|integer
---@return HttpRequest
function HttpRequest:SetRange(from, last) end

---Sets the timeout for the whole request, in seconds.
---@param seconds number
---@return HttpRequest
function HttpRequest:SetTimeout(seconds) end

---Shows a sprite or a plain shape. If `FillMode` is set, only the filled part is visible, for example in a progress bar.
---@class Image: UiComponent
---@overload fun(): Image
---@field BlockPointerInput boolean Whether the image blocks pointer input for the objects behind it.
---@field BottomColor Color? The bottom colour of a vertical gradient, or nil for a solid colour.
---@field Color Color The colour of the shape, or the tint of the sprite.
---@field FillAmount number The fraction of the image that is filled, from 0 to 1.
---@field FillMode FillMode
---@field IsEllipse boolean Whether the shape is an ellipse instead of a rectangle. This also applies to pointer hit tests.
---@field LineWidth number The outline width of a shape that is drawn without a sprite, or 0 to fill the shape.
---@field Skew number The distance by which the top is shifted to the right, as a fraction of the height.
---@field Sprite Sprite? The sprite to show, or nil for a plain shape.
---@field TrailingFillColor Color? The colour of the trailing fill, or nil for none. When the fill amount decreases, the trailing fill briefly shows the part that was lost.
Image = {}

---Sets the fill amount immediately, skipping the animation that normally plays when it decreases.
---@param amount number
function Image:SetFillImmediately(amount) end

---The state of the keyboard, mouse and touch screen in the current frame.
---@class Input
---@field Pointers List<Pointer> The mouse, followed by all touches, including touches that ended in this frame.
---@field Script any A script that provides simulated input in addition to the input from real devices.
---@field TypedText string The text that was typed in this frame.
---@field WheelDelta Vec2 The movement of the mouse wheel in this frame, in notches. Y is positive when scrolling up.
Input = {}

---@param key Key|integer
---@return boolean
function Input.IsKeyDown(key) end

---Returns whether the key was pressed in this frame, even if it is no longer down.
---@param key Key|integer
---@return boolean
function Input.IsKeyPressed(key) end

---@param key Key|integer
---@return boolean
function Input.IsKeyReleased(key) end

---@enum InputCmd
InputCmd = {
  None = 0,
  Left = 1,
  Right = 2,
  Top = 3,
  Bottom = 4,
  Attack = 5,
  SkillSlot1 = 6,
  SkillSlot2 = 7,
  SkillSlot3 = 8,
  Dodge = 9,
  Bag = 10,
  BackOrSetting = 11,
  Pickup = 12,
  PropLeft = 13,
  PropRight = 14,
  UseItem = 15,
  ShapeshiftToggle = 16,
  NoUse = 17,
  Discard = 18,
  Enter = 19,
  ShapeShift1 = 20,
  ShapeShift2 = 21,
  ShapeShift3 = 22,
  SkillSlot4 = 23,
  SkillSlot0 = 24,
}

---Passes input commands to the handlers of the player's hero, and keyboard events to registered listeners.
---@class InputManager: Component
---@overload fun(): InputManager
---@field Active boolean Whether the player can control the hero. Setting this property, even to its current value, releases all held keys.
---@field GuideInteractiveObj SceneObject?
---@field GuideJumpBtn SceneObject?
---@field Instance InputManager
---@field LONG_PRESS_THRESHOLD number The time in seconds after which a held key counts as a long press.
InputManager = {}

---@param cmd InputCmd|integer
---@param action fun(status: InputStatus, data: integer, args: any[])
function InputManager:AddBattleOnKeyEvent(cmd, action) end

---Adds a handler for a key. The handler is called even while `Active` is false.
---@param key Key|integer
---@param action fun(status: InputStatus, data: integer, args: any[])
function InputManager:AddOnKeyCode(key, action) end

---@param go SceneObject?
---@return boolean
function InputManager:CheckGuideInteractive(go) end

---Cancels all held keys. Their handlers receive the status Cancel instead of Up.
function InputManager:ClearDownCache() end

function InputManager:ClearGuideFilterObj() end

function InputManager:Dispose() end

---Calls all handlers of an input command. While `Active` is false, only key releases and cancellations are passed on, so that hold actions can still end.
---@param cmd InputCmd|integer
---@param status InputStatus|integer
---@param angle integer
---@param ... any
function InputManager:DoBattleInputCmd(cmd, status, angle, ...) end

---Sets the hot keys from a list of { keyboardKey = key name, type = `InputCmd` }. Only the command for Escape is ever triggered. An empty list does not change the hot keys.
---@param table table
function InputManager:InitHotKeycode(table) end

---@param cmd InputCmd|integer
---@param action fun(status: InputStatus, data: integer, args: any[])
function InputManager:RemoveBattleOnKeyEvent(cmd, action) end

---@param key Key|integer
---@param action fun(status: InputStatus, data: integer, args: any[])
function InputManager:RemoveOnKeyCode(key, action) end

---@param go SceneObject?
function InputManager:SetGuideFilterObj(go) end

---@param go SceneObject?
function InputManager:SetGuideJumpBtn(go) end

---@enum InputStatus
InputStatus = {
  Down = 0,
  Up = 1,
  LongPress = 2,
  Drag = 3,
  Cancel = 4,
  ManualBreak = 5,
}

---The distances from a box to the edges of its parent. Null means that the box is not attached to that edge.
---@class Insets
---@overload fun(all: number): Insets
---@overload fun(Left: number?, Bottom: number?, Right: number?, Top: number?): Insets
---@field Bottom number?
---@field Left number?
---@field Right number?
---@field Top number?
Insets = {}

---Decides whether a resource file is read from the downloads or from the package. If a required file is missing or corrupted, battles are blocked until the next update, because they could desync.
---@class InstalledFiles
---@field HasCorruptedRequiredFile boolean True if a corrupted file has been found since the last update or restart.
InstalledFiles = {}

---Deletes all downloads, so that the game uses its packaged resources again. Returns false if a file operation fails.
---@return boolean
function InstalledFiles.DeleteDownloads() end

---Returns the path to read a resource file from, or nil if `file` is not a valid relative path. The file may not exist.
---@param file string
---@return string?
function InstalledFiles.ResolvePath(file) end

---A virtual joystick. Its child "Knob" shows the position, and its children "Up", "Left", "Down" and "Right" show the direction.
---@class Joystick: UiComponent
---@overload fun(): Joystick
---@field Began ValueSignal<Vec2>
---@field Ended ValueSignal<Vec2>
---@field Keys string The keys for up, left, down and right, such as "WASD".
---@field Moved ValueSignal<Vec2>
---@field Radius number The maximum distance of the knob from the centre, in canvas units.
---@field Value Vec2 The current direction, with x right and y up. Its length is the deflection, from 0 to 1.
Joystick = {}

---Adds four more keys that move the joystick.
---@param up Key|integer
---@param left Key|integer
---@param down Key|integer
---@param right Key|integer
function Joystick:AddKeys(up, left, down, right) end

---A label that counts up or down to a new number. The animation ignores the time scale.
---@class JumpingNumberTextComponent: Component
---@overload fun(): JumpingNumberTextComponent
JumpingNumberTextComponent = {}

---@param from int64|integer
---@param to int64|integer
---@param seconds number
function JumpingNumberTextComponent:Change(from, to, seconds) end

---Keyboard keys. The value of a printable key is its character code.
---@enum Key
Key = {
  None = 0,
  Backspace = 8,
  Tab = 9,
  Return = 13,
  Escape = 27,
  Space = 32,
  Quote = 39,
  Comma = 44,
  Minus = 45,
  Period = 46,
  Slash = 47,
  Alpha0 = 48,
  Alpha1 = 49,
  Alpha2 = 50,
  Alpha3 = 51,
  Alpha4 = 52,
  Alpha5 = 53,
  Alpha6 = 54,
  Alpha7 = 55,
  Alpha8 = 56,
  Alpha9 = 57,
  Semicolon = 59,
  Equals = 61,
  LeftBracket = 91,
  Backslash = 92,
  RightBracket = 93,
  BackQuote = 96,
  A = 97,
  B = 98,
  C = 99,
  D = 100,
  E = 101,
  F = 102,
  G = 103,
  H = 104,
  I = 105,
  J = 106,
  K = 107,
  L = 108,
  M = 109,
  N = 110,
  O = 111,
  P = 112,
  Q = 113,
  R = 114,
  S = 115,
  T = 116,
  U = 117,
  V = 118,
  W = 119,
  X = 120,
  Y = 121,
  Z = 122,
  Delete = 127,
  Keypad0 = 256,
  Keypad1 = 257,
  Keypad2 = 258,
  Keypad3 = 259,
  Keypad4 = 260,
  Keypad5 = 261,
  Keypad6 = 262,
  Keypad7 = 263,
  Keypad8 = 264,
  Keypad9 = 265,
  KeypadPeriod = 266,
  KeypadDivide = 267,
  KeypadMultiply = 268,
  KeypadMinus = 269,
  KeypadPlus = 270,
  KeypadEnter = 271,
  KeypadEquals = 272,
  UpArrow = 273,
  DownArrow = 274,
  RightArrow = 275,
  LeftArrow = 276,
  Insert = 277,
  Home = 278,
  End = 279,
  PageUp = 280,
  PageDown = 281,
  F1 = 282,
  F2 = 283,
  F3 = 284,
  F4 = 285,
  F5 = 286,
  F6 = 287,
  F7 = 288,
  F8 = 289,
  F9 = 290,
  F10 = 291,
  F11 = 292,
  F12 = 293,
  NumLock = 300,
  CapsLock = 301,
  ScrollLock = 302,
  RightShift = 303,
  LeftShift = 304,
  RightControl = 305,
  LeftControl = 306,
  RightAlt = 307,
  LeftAlt = 308,
  Pause = 315,
  Menu = 319,
}

---@enum LOGICEVENT_TYPE
LOGICEVENT_TYPE = {
  None = 0,
  ---Unused.
  BattleLoading = 1,
  ---Unused.
  BattleLoaded = 2,
  ---Shows a new cooldown on a skill button of the local player's hero.
  Skill_CDEnter = 3,
  ---Clears the cooldown display on one of the local player's skill buttons.
  Skill_CDFinish = 4,
  ---Updates a skill button to show the skill that it will cast next.
  Skill_UpdatePhase = 5,
  ---Shows a skill button as disabled for a given time. The button still works during this time.
  Skill_SetForbidTime = 6,
  ---Updates the combo progress on a skill button and the time left to continue the combo.
  UpdateSkillActionComboPhase = 7,
  ---Shows a quick-time event (QTE) skill on its skill button.
  Skill_ShowQte = 8,
  ---Shows or hides the "press again to interrupt" hint on a skill button.
  ManualBreakTip = 9,
  ---Updates the remaining cooldown on a skill button of the local player's hero.
  Skill_CDUpdate = 10,
  ---Unused.
  HP_Changer = 11,
  ---Interrupts the opening of treasure boxes. Sent when a hero moves, casts a skill or is hit.
  OpenTreasureBoxBreak = 12,
  ---Unused.
  RefreshMiniMap = 13,
  Skill_UpdateJoystick = 14,
  ---A hero has died, and the death animation has ended.
  HeroDead = 15,
  HeroRebirth = 16,
  PlayerLevelBattle = 17,
  ---Tells the units summoned by a skill to interrupt their own skills.
  ActorBreakFreer = 18,
  ActorBeGrabbed = 19,
  UnitDead = 20,
  ActorEndCreate = 21,
  ---The caster can act again after a cast, or the cast was interrupted.
  FinishFreeSkill = 22,
  StartFreeSkill = 23,
  UnitAddBuff = 24,
  UnitRemoveBuff = 25,
  ---A hit has changed the value of a monster's chaos gauge.
  BattleChaosValueChange = 26,
  ---A monster's chaos gauge has entered a new state: filling, full or on cooldown.
  BattleChaoEnterState = 27,
}

---Displays text. Supports the tags <color=…>, <size=…>, <b> and <link=…>. Unknown tags are displayed literally.
---@class Label: UiComponent
---@overload fun(): Label
---@field Alignment Vec2 The alignment of the text in its box: (0, 0) is bottom left, (1, 1) is top right.
---@field BottomColor Color?
---@field Color Color
---@field HorizontalPadding number The space to the left and right of the text.
---@field IsPlainText boolean Whether markup tags are displayed literally instead of being applied. Used for text entered by players.
---@field OutlineColor Color
---@field OutlineWidth number The width of the outline around the letters.
---@field PreferredSize Vec2 The size of the whole text.
---@field Size number The font size.
---@field Text string
---@field Typeface Typeface
---@field Wrap boolean Whether lines that are wider than the box are wrapped.
Label = {}

---Returns a text whose tags are displayed literally. Use this for text from players that is inserted into a text with tags, such as names.
---@param text string
---@return string
function Label.EscapeTags(text) end

---Returns the target of the link at a screen position, or nil if there is none.
---@param screen Vec2
---@return string?
function Label:GetLinkAt(screen) end

---Provides scripts with the command-line options and prints the battle result.
---@class LaunchOptions
---@field AutoFight boolean Whether the hero fights automatically. If true, scripts also confirm all dialogs.
---@field Battle string? The battle to start immediately, or nil to show the title screen.
---@field BattleOutcome string? The battle result: "Win", "Failure", "GiveUp" or "Tie". It is nil until the server has confirmed the result.
---@field InterruptedBattle string? The battle that was interrupted to repair corrupted files. The scripts re-enter it after the restart.
---@field IsHeadless boolean
---@field OpenEditor boolean Whether to open the battle editor.
---@field RepairRestartCount integer How many times the game has restarted to repair its files.
---@field ResourceServerUrl string The URL of the resource server, without a trailing slash. It is empty if no server is configured or if the game does not run from a release package.
LaunchOptions = {}

---Prints the battle result, followed by the final checksum if checksums are enabled.
function LaunchOptions:PrintBattleResult() end

---The loading screen that is visible until the scripts open their first view.
---@class LauncherUI: Component
---@overload fun(): LauncherUI
---@field Instance LauncherUI? The loading screen, which is created if it does not exist yet. Null if its layout is missing from the game content.
LauncherUI = {}

---Destroys the whole scene object of the loading screen, not only this component.
function LauncherUI:Destroy() end

---@param callback (fun())?
function LauncherUI:Show(callback) end

---The 32 layers to which scene objects can belong. Each camera only draws certain layers.
---@class Layers
Layers = {}

---Returns a bit mask of the given layers.
---@param ... any
---@return integer
function Layers.GetMask(...) end

---Returns the name of a layer, or an empty string if it has none.
---@param index integer
---@return string
function Layers.GetName(index) end

---Returns the index of a layer. If the name is new, assigns it to the next free layer.
---@param name string
---@return integer
function Layers.GetOrAddIndex(name) end

---The position and size of a UI object in canvas units, with the y axis pointing up. The object's own transform is applied on top, so that animations can move the object.
---@class LayoutBox: Component
---@overload fun(): LayoutBox
---@field Anchor Vec2 The point of the parent to which the box is attached: (0, 0) is bottom left, (1, 1) is top right.
---@field Auto number A value for `Size` that fits the width or height to the content.
---@field Insets Insets? The distances to the edges of the parent. Left and right together override the width in `Size`, and top and bottom together override the height.
---@field Offset Vec2
---@field Pivot Vec2 The point of the box that is placed at the anchor: (0, 0) is bottom left, (1, 1) is top right. The box also rotates around this point.
---@field ScreenRect Rect The axis-aligned bounds of the box in screen pixels.
---@field Size Vec2
LayoutBox = {}

---Gets the corners of the box in world space: bottom left, top left, top right, bottom right.
---@param worldCorners Vec3[]
function LayoutBox:GetWorldCorners(worldCorners) end

---A UI layout from a JSON file.
---Most of its keys are described in docs/interface.md.
---@class LayoutFile: Prefab
LayoutFile = {}

---Marks an object as an obstacle. Objects with `ObstacleAvoider` are moved so that they do not overlap it.
---@class LayoutObstacle: UiComponent
---@overload fun(): LayoutObstacle
LayoutObstacle = {}

---A player's result for one of the goals that determine the player's grade for a level.
---@class LevelScoreRank
---@overload fun(): LevelScoreRank
---@field isSuccess boolean
---@field rankType integer
---@field rankValue int64
LevelScoreRank = {}

---Notifies a script when a link in a label is clicked.
---@class LinkTextListener: Component
---@overload fun(): LinkTextListener
---@field onLinkClick (fun(linkId: string))?
LinkTextListener = {}

function LinkTextListener:Clear() end

---Sends analytics events with JSON data through the store SDK. Most functions use their parameter names as JSON keys.
---@class LogReportManager
LogReportManager = {}

---Has no effect.
---@overload fun(eventName: string, luapayProperties: table)
---@param eventName string
---@param jsonData string
function LogReportManager.GameEvent(eventName, jsonData) end

---Has no effect.
---@param luapayProperties table?
function LogReportManager.GameTutorial(luapayProperties) end

---@param activityType string
---@param actionType string
---@param activityId string
---@param activitySubId string
---@param activitySceneId string
---@param extData System.TextMap?
function LogReportManager.ReportActivityFlow(activityType, actionType, activityId, activitySubId, activitySceneId, extData) end

---Has no effect.
---@param productId string
---@param productName string
---@param productNum integer
---@param amount string
---@param money string
---@param sdkOrderId string
---@param orderId string
---@param orderStatus integer
---@param payAmount string
function LogReportManager.ReportDeposite(productId, productName, productNum, amount, money, sdkOrderId, orderId, orderStatus, payAmount) end

---@param funnelType string
---@param funnelMainStepId string
---@param funnelSubStepId string
function LogReportManager.ReportFunnelAnalysis(funnelType, funnelMainStepId, funnelSubStepId) end

---@param payAmount string
function LogReportManager.ReportPurchaseSuccess(payAmount) end

---@param roleId string
---@param roleLevel integer
---@param roleName string
---@param roleCreateTime string
---@param serverId string
---@param serverName string
---@param combatValue string
---@param zoneId string
---@param zoneName string
---@param careerId string
---@param careerName string
---@param gender string
function LogReportManager.ReportRoleCreate(roleId, roleLevel, roleName, roleCreateTime, serverId, serverName, combatValue, zoneId, zoneName, careerId, careerName, gender) end

---@param roleId string
---@param roleName string
---@param serverId string
---@param careerId string
---@param careerName string
---@param gender string
function LogReportManager.ReportRoleDelete(roleId, roleName, serverId, careerId, careerName, gender) end

---@param roleId string
---@param roleLevel integer
---@param roleName string
---@param roleCreateTime string
---@param serverId string
---@param serverName string
---@param combatValue string
---@param pointValue string
---@param pointBalance string
---@param pointVip integer
---@param pointParty string
---@param zoneId string
---@param zoneName string
---@param isDeviceJailBreak integer
function LogReportManager.ReportRoleEnter(roleId, roleLevel, roleName, roleCreateTime, serverId, serverName, combatValue, pointValue, pointBalance, pointVip, pointParty, zoneId, zoneName, isDeviceJailBreak) end

---@param roleId string
---@param roleLevel integer
---@param roleName string
---@param roleCreateTime string
---@param roleEnterTime string
---@param serverId string
---@param serverName string
---@param combatValue string
---@param pointValue string
---@param pointBalance string
---@param pointVip integer
---@param pointParty string
---@param zoneId string
---@param zoneName string
---@param duration string
---@param isDeviceJailBreak integer
function LogReportManager.ReportRoleExit(roleId, roleLevel, roleName, roleCreateTime, roleEnterTime, serverId, serverName, combatValue, pointValue, pointBalance, pointVip, pointParty, zoneId, zoneName, duration, isDeviceJailBreak) end

---@param roleExp integer
---@param roleBeforeExp integer
---@param changeExpValue integer
function LogReportManager.ReportRoleExpUp(roleExp, roleBeforeExp, changeExpValue) end

---@param itemType integer
---@param itemId integer
---@param itemCount integer
---@param moneyChange integer
---@param moneyType integer
---@param shopType integer
function LogReportManager.ReportRoleItemBuy(itemType, itemId, itemCount, moneyChange, moneyType, shopType) end

---@param itemType integer
---@param itemId integer
---@param oldValue integer
---@param newValue integer
---@param reason string
---@param jobId integer
function LogReportManager.ReportRoleItemChange(itemType, itemId, oldValue, newValue, reason, jobId) end

---@param roleId string
---@param roleLevel integer
---@param roleName string
---@param roleCreateTime string
---@param serverId string
---@param serverName string
---@param combatValue string
---@param pointValue string
---@param pointBalance string
---@param pointVip integer
---@param pointParty string
---@param zoneId string
---@param zoneName string
---@param beforeRoleLevel integer
---@param beforeRoleExp integer
---@param roleExp integer
function LogReportManager.ReportRoleLevelUp(roleId, roleLevel, roleName, roleCreateTime, serverId, serverName, combatValue, pointValue, pointBalance, pointVip, pointParty, zoneId, zoneName, beforeRoleLevel, beforeRoleExp, roleExp) end

---@param oldValue integer
---@param newValue integer
---@param type integer
---@param reason string
function LogReportManager.ReportRoleMoneyChange(oldValue, newValue, type, reason) end

---Sends a summary of the player's character, with all values as text.
---@param careerId integer
---@param careerName string
---@param gender string
---@param fightValue integer
---@param strengthValue integer
---@param amount integer
---@param currency integer
---@param equipValue string?
---@param magicTotal integer
---@param rankLevel integer
---@param transCurrency integer
---@param equips string?
---@param fashions string?
---@param pets string?
---@param bagItems string?
---@param weaponInBags string?
---@param phtAtk integer
---@param magicAtk integer
---@param cindralPartners string?
---@param cindralValue integer
---@param otherData string?
function LogReportManager.ReportUserSnap(careerId, careerName, gender, fightValue, strengthValue, amount, currency, equipValue, magicTotal, rankLevel, transCurrency, equips, fashions, pets, bagItems, weaponInBags, phtAtk, magicAtk, cindralPartners, cindralValue, otherData) end

---@param appearanceId integer
---@param componentIds integer[]?
function LogReportManager.ReportWeaponCustomization(appearanceId, componentIds) end

---@param eventName string
---@param eventParams string The event data as a JSON object.
function LogReportManager.UploadNode(eventName, eventParams) end

---Sends the first exception that is logged after startup to the log server. Scripts set the address of the server.
---@class LoggerMono: Component
---@overload fun(): LoggerMono
---@field Instance LoggerMono
LoggerMono = {}

---Destroys the instance immediately. The next access creates a new one.
function LoggerMono:Dispose() end

---Sends a record to the log server without waiting for a response.
---@param sendUrl string?
---@param log string
---@param ext string
function LoggerMono:SetDebug(sendUrl, log, ext) end

---@param url string
---@param channel string
---@param app_ver string
---@param res_ver string
---@param server_id integer
---@param user_id string
---@param role_id string
---@param role_name string
function LoggerMono:SetLogConfig(url, channel, app_ver, res_ver, server_id, user_id, role_id, role_name) end

---A component that forwards its lifecycle events to functions in a Lua table.
---@class LuaBehaviour: Component
---@overload fun(): LuaBehaviour
---@field TableName string?
LuaBehaviour = {}

---Binds a Lua table to this component. Calls "Awake" and "OnEnable" immediately, but only for the first table.
---@param luaTable table?
---@param name string?
function LuaBehaviour:Bind(luaTable, name) end

---Releases the Lua table and all of its event functions except OnApplicationQuit, which OnQuit calls afterwards.
function LuaBehaviour:DisposeFuncs() end

---The Lua global "Frames", which lets scripts run code every frame and start coroutines.
---@class LuaFrameEvents: Component
---@overload fun(): LuaFrameEvents
---@field FixedUpdate Signal
---@field LateUpdate Signal
---@field Update Signal
LuaFrameEvents = {}

---Starts a Lua function as a coroutine. `coroutine.yield()` waits for the next frame, and `coroutine.yield(wait)` waits for the given `Wait`.
---@param body function
---@return Coroutine
function LuaFrameEvents:Run(body) end

---Stores the Lua tables that scripts have registered by name, so that the game can call their functions.
---@class LuaFunctionCaller
---@overload fun(): LuaFunctionCaller
---@overload fun(): LuaFunctionCaller
---@field Instance LuaFunctionCaller
LuaFunctionCaller = {}

---Calls a function of a registered table. Logs an error if the table or the function does not exist.
---@overload fun(self: LuaFunctionCaller, name: string, funcName: string, objects: any[]?)
---@param name string
---@param funcName string
---@param ... any
function LuaFunctionCaller:CallLuaFunction(name, funcName, ...) end

function LuaFunctionCaller:Clear() end

---@param name string
---@return table?
function LuaFunctionCaller:GetLuaTable(name) end

---Registers a table. If the name is already in use, the first table is kept.
---@param name string
---@param caller table
function LuaFunctionCaller:RegisterCaller(name, caller) end

---@param name string
function LuaFunctionCaller:UnRegisterCaller(name) end

---@enum MONSTER_TYPE
MONSTER_TYPE = {
  None = 0,
  Common = 1,
  Elite = 2,
  Boss = 3,
  Summon = 4,
  Invisible = 5,
  JobSummon = 6,
}

---An audio mixer with a hierarchy of groups. Group volumes are set in decibels through named parameters.
---@class Mixer: Asset
---@field SilenceThresholdDecibels number The volume in decibels at or below which a group is silent.
Mixer = {}

---Returns the value of a volume parameter in decibels, or nil if the parameter does not exist.
---@param parameter string
---@return number?
function Mixer:Get(parameter) end

---Returns the group with the given path, such as "Master/Sound/UI", or nil if there is none.
---@param path string
---@return MixerGroup?
function Mixer:Group(path) end

---@param parameter string
---@param decibels number
---@return boolean
function Mixer:Set(parameter, decibels) end

---A group in a `Mixer` that controls the volume of its sounds and subgroups.
---@class MixerGroup
---@field Path string
MixerGroup = {}

---Colour effects for models.
---The colour's alpha is the strength of the effect. Grayscale and Fade ignore the other channels. Silhouette keeps a model visible while a large moving model occludes it.
---@enum ModelEffect
ModelEffect = {
  Tint = 0,
  Flash = 1,
  Rim = 2,
  Outline = 3,
  Grayscale = 4,
  Fade = 5,
  Dissolve = 6,
  Silhouette = 7,
}

---Shows a model at the position of its object. Attachment points are child objects that follow the joints.
---@class ModelInstance: Component
---@field Height number The height from the floor to the top of the head in metres.
---@field Visible boolean
ModelInstance = {}

---Returns an attachment point and updates its position. Returns nil if the model has no such point.
---@param name string
---@return SceneObject?
function ModelInstance:GetAttachmentPoint(name) end

---@param effect ModelEffect|integer
---@return Color
function ModelInstance:GetEffectColor(effect) end

---@param effect ModelEffect|integer
---@param value Color
function ModelInstance:SetEffectColor(effect, value) end

---The address of a server.
---@class NetAddress
---@field ip string?
---@field port integer
---@field url string? The URL of the server, for scripts only. Connections use `ip` and `port`.
NetAddress = {}

---Parses "host:port". Returns nil if the text does not contain exactly one colon. An invalid port becomes 0.
---@param text string?
---@return NetAddress?
function NetAddress.Parse(text) end

---@return boolean
function NetAddress:Valid() end

---A fixed-size buffer for received data.
---@class NetBuffer
---@overload fun(): NetBuffer
---@overload fun(size: integer): NetBuffer
---@field DafultSize integer
---@field HeaderSize integer The size of the little-endian length field in front of each frame. The length does not include this field.
---@field Size integer
---@field m_Buffer string
---@field m_PosIndex integer The number of bytes in use.
NetBuffer = {}

function NetBuffer:Clear() end

---Splits a received byte stream into frames and passes them to the listeners.
---Listeners are only called from `Update` and may close the connection.
---@class NetChannel
---@field Name string
---@field NetworkReceiveEvent (fun(body: string))? Passes received frames to the scripts. Called before `NetworkReceiveToCS`.
---@field NetworkReceiveToCS (fun(body: string))?
---@field NetworkStatusEvent (fun(status: NetStatus))?
NetChannel = {}

---Starts connecting. The result is reported as a status change.
---@param host string?
---@param port integer
function NetChannel:ConnectToServer(host, port) end

---Closes the connection without reporting a status change.
function NetChannel:Disconnect() end

function NetChannel:Dispose() end

function NetChannel:ExitGame() end

---@return boolean
function NetChannel:IsConnected() end

function NetChannel:KickOut() end

function NetChannel:OnPauseBackground() end

function NetChannel:OnResumeBackground() end

function NetChannel:ReConnectToServer() end

---Sends a frame, prefixed with its length. Does nothing if the connection is closed.
---With (sendBuffer, size): Sends a packet that already contains its length prefix.
---@overload fun(self: NetChannel, sendBuffer: string, size: integer)
---@param body string?
function NetChannel:Send(body) end

---Reports the next connection status change, if any, then delivers all complete messages.
function NetChannel:Update() end

---A TCP connection with a non-blocking socket. Each update reads the socket and delivers the received data immediately.
---@class NetLink: NetChannel
---@overload fun(buffSize: integer): NetLink
---@overload fun(name: string, buffSize: integer): NetLink
NetLink = {}

---Stores all TCP connections by name and updates them every frame.
---@class NetLinkManager: Component
---@overload fun(): NetLinkManager
---@field Instance NetLinkManager
---@field LINK_BATTLE string
---@field LINK_VERTIFY string
---@field VerificationBufferSize integer The size of the verification server's receive buffer in bytes. Battles with larger recordings cannot be verified.
NetLinkManager = {}

---Returns the connection with the given name. If it does not exist, creates it with the given buffer size.
---@param linkName string
---@param buffSize integer
---@return NetLink
function NetLinkManager:Create(linkName, buffSize) end

---Destroys the instance immediately. The next access creates a new one.
---@overload fun(self: NetLinkManager, link: NetLink?)
---@overload fun(self: NetLinkManager, linkName: string?)
function NetLinkManager:Dispose() end

---@param linkName string?
---@return NetLink?
function NetLinkManager:GetLink(linkName) end

---@enum NetStatus
NetStatus = {
  None = 0,
  BeginConnect = 1,
  Connected = 2,
  ConnectFailed = 3,
  Disconnect = 4,
  TimeOut = 5,
}

---The type of the network connection.
---@enum NetworkType
NetworkType = {
  None = 0,
  Cellular = 1,
  Local = 2,
}

---Provides random numbers for visuals and audio. Battle logic must not use them, because they differ between machines.
---@class NonDeterministicRandom
---@field Seed integer The seed of the random sequence. Setting it restarts the sequence.
NonDeterministicRandom = {}

---@param from number
---@param to number
---@return number
function NonDeterministicRandom.Float(from, to) end

---Returns a random integer in the range [from, exclusiveMax), or `from` if the range is empty.
---@param from integer
---@param exclusiveMax integer
---@return integer
function NonDeterministicRandom.Int(from, exclusiveMax) end

---Moves the object if it overlaps a `LayoutObstacle`. The object is moved either below the obstacle or sideways. It moves towards the centre of the screen, unless another obstacle is there.
---@class ObstacleAvoider: UiComponent
---@overload fun(): ObstacleAvoider
---@field Direction ObstacleAvoidanceDirection
ObstacleAvoider = {}

---The functions that battle scripts can call. Every public member is available in the global Lua table PandoraSystem.
---These conventions apply unless a function states otherwise. Unit ids are entity ids. Skill ids are base ids, which are the same for all levels. Positions and distances are in ten-thousandths of a metre, times in ms, and rates in thousandths. Without a running battle or a suitable unit, a function does nothing and returns 0, false or an empty list. Multiply HP values by `GetUnitHpRateInt` to get the displayed HP.
---@class PandoraSystem
PandoraSystem = {}

---Adds a percentage damage bonus to all buffs of the given type (`BUFF_TYPE`) that this actor applies from now on.
---@param unitId integer
---@param buffType integer
---@param extraValue integer
function PandoraSystem.AddBuffCasterExtraDamage(unitId, buffType, extraValue) end

---Adds a buff to the owner. The args are JSON strings that modify this buff, for example its duration or damage. Returns the hash that identifies the new buff, or 0 if the buff was rejected or stacked onto an existing one.
---@param ownerId integer
---@param casterId integer The id of the caster. If this is a region, its master counts as the caster, so the region must have a master.
---@param buffId integer
---@param buffSkillId integer The skill that adds the buff, or 0 if there is none.
---@param args any[]?
---@return integer
function PandoraSystem.AddBuffWithUnit(ownerId, casterId, buffId, buffSkillId, args) end

---Adds bonus damage to the attacker's next hit on the victim. damageValue is in internal HP units, not displayed HP.
---@param attacker integer
---@param victim integer
---@param damageValue int64|integer
function PandoraSystem.AddExtraDamage(attacker, victim, damageValue) end

---Adds bonus damage to the attacker's next hit on the victim. The bonus depends on the attacker's attack and the victim's resistance for the given element.
---@param attackerId integer
---@param victimId integer
---@param elementType integer The attack attribute of the element, from `BATTLE_ELEMENT_ATTR`.
---@param damageValue int64|integer The bonus damage when attack and resistance are equal, in internal HP units.
---@param maxDamageValue int64|integer The maximum difference between attack and resistance that is taken into account, or 0 for no limit.
function PandoraSystem.AddExtraElementDamage(attackerId, victimId, elementType, damageValue, maxDamageValue) end

---Makes a hero's skills consume an item with each cast. The skills can still be cast without the item. Adding the same item again has no effect.
---@param unitId integer
---@param skillPandoraType integer The category of the affected skills (SkillsConfig.skillPandora). 0 = all.
---@param levelMin integer Only affects skills whose required hero level is at least this value.
---@param levelMax integer Only affects skills whose required hero level is at most this value.
---@param itemId integer
---@param num integer
function PandoraSystem.AddHeroSkillExtraItemCost(unitId, skillPandoraType, levelMin, levelMax, itemId, num) end

---Starts forwarding a global battle event to the actor's own listeners. UnitDead and ActorEndCreate are always forwarded, even without this call.
---@param entityId integer
---@param eventType LOGICEVENT_TYPE|integer The event to forward. Supported events are FinishFreeSkill, StartFreeSkill, UnitAddBuff, UnitRemoveBuff and HeroDead.
function PandoraSystem.AddLogicEvent(entityId, eventType) end

---Adds a mark to an actor.
---@param unitId integer
---@param casterId integer
---@param markId integer
---@param cdTime integer The minimum time in ms before the same caster can add another stack of this mark to the actor.
function PandoraSystem.AddMarkWithUnit(unitId, casterId, markId, cdTime) end

---Starts a script on a unit. The same as `OpenPandora`.
---@param unitId integer
---@param pandoraId integer
function PandoraSystem.AddPandoraWithUnit(unitId, pandoraId) end

---Adds runes to the unit, up to its maximum number of runes.
---@param unitId integer
---@param runeType integer
---@param num integer
function PandoraSystem.AddRuneWithUnit(unitId, runeType, num) end

---Adds a modifier to the given skills. Returns a handle that can be used to remove it.
---@param unitId integer
---@param extraType integer The type of the modifier, from `SKILL_EXTRA_TYPE`. It determines how extraValue is interpreted.
---@param extraValue integer
---@param maxCount integer How often the modifier can be used. -1 = unlimited. A cast uses it once, but a modifier of the cooldown is used each time the game calculates the cooldown, for example when a script shortens it.
---@param skills System.IntList? The affected skills. {0} = all skills.
---@return integer
function PandoraSystem.AddSkillExtraData(unitId, extraType, extraValue, maxCount, skills) end

---Raises the level of a hero's skills. The bonus lasts until the hero dies.
---@param unitId integer
---@param skillPandoraType integer The category of the affected skills (SkillsConfig.skillPandora). 0 = all.
---@param levelMin integer Only affects skills of at least this level.
---@param levelMax integer Only affects skills of at most this level.
---@param addLevel integer
function PandoraSystem.AddSkillLevelBySkillPandoraType(unitId, skillPandoraType, levelMin, levelMax, addLevel) end

---Overrides the models and hit effects of the unit's next projectiles. TrajectoryChangesConfig defines the affected skills and the number of projectiles. Replaces any previous override.
---@param unitId integer
---@param configId integer
function PandoraSystem.AddTrajectoryChange(unitId, configId) end

---Has no effect. The entry is stored, but the calculation of critical hits ignores it.
---@param actorId integer
---@param data BattleCritData?
function PandoraSystem.AddUnitCritProbability(actorId, data) end

---Raises the event OnTriggerPandoraAction on an actor after a delay.
---@param unitId integer
---@param delayTime integer The delay in ms. 0 = immediately.
---@param timerName string? The name of the timer for the delay. Required if delayTime is above 0.
---@param actionJsonData string? The event's argument.
function PandoraSystem.AddUnitDelayAction(unitId, delayTime, timerName, actionJsonData) end

---Sets the element (`DAMAGE_ELEMENT_TYPE`) of the unit's hits and removes all other elements.
---@param unitId integer
---@param elementType integer
function PandoraSystem.AddUnitElementType(unitId, elementType) end

---Calls the handler repeatedly at the given interval in ms, until the timer is cancelled. Otherwise works like `AddUnitTimer`. Each interval is rounded up, so an interval of 1000 ms takes 1024 ms. To avoid this, use a multiple of 32 ms, such as 992.
---@param ownerId integer
---@param name string
---@param duration integer
---@param luaTable table?
---@param handler fun(table: table, args: any[])
---@param args any[]?
function PandoraSystem.AddUnitLooperTimer(ownerId, name, duration, luaTable, handler, args) end

---Causes the mark to be removed the next time the actor loses the given buff.
---@param unitId integer
---@param markId integer
---@param buffId integer
function PandoraSystem.AddUnitMarkClearByBuff(unitId, markId, buffId) end

---Permanently caps the damage that an actor takes per hit at reduceValue/1000 of its max HP. The returned id is currently unused.
---@param unitId integer
---@param reduceValue integer
---@return integer
function PandoraSystem.AddUnitProtect(unitId, reduceValue) end

---Adds a shield that absorbs part of each hit. Returns the hash that identifies the shield.
---With (hashCode, unitId, reduceValue, duration, reduceRate, maxValue): Adds HP to an existing shield and restarts its duration. If the hash is unknown, creates a new shield. Returns the hash of the shield.
---@overload fun(hashCode: integer, unitId: integer, reduceValue: integer, duration: integer, reduceRate: integer, maxValue: int64|integer): integer
---@param unitId integer
---@param reduceValue int64|integer The total damage that the shield can absorb, in internal HP units, not displayed HP.
---@param duration integer The duration of the shield in ms.
---@param reduceRate integer The percentage of each hit that the shield absorbs.
---@return integer
function PandoraSystem.AddUnitShield(unitId, reduceValue, duration, reduceRate) end

---Converts healing into a shield while the unit's HP is above a threshold. Returns a handle to pass to `RemoveUnitShieldCreator`.
---@param unitId integer
---@param hpChecker integer The threshold in percent of max HP. Must be below 100.
---@param conversion integer The percentage of healing that is converted into shield points.
---@param conversionExt integer Extra shield points added by each conversion, as a percentage of max HP.
---@param duration integer The duration of the shield in ms.
---@param upperLimit integer The maximum shield points, as a percentage of max HP.
---@param reduceValue integer The percentage of damage that the shield absorbs.
---@param isRemoveShield boolean
---@param scriptId integer
---@param includeSelf? boolean
---@return integer
function PandoraSystem.AddUnitShieldCreator(unitId, hpChecker, conversion, conversionExt, duration, upperLimit, reduceValue, isRemoveShield, scriptId, includeSelf) end

---Increases the attribute bonus that the actor gets from buffs applied by the given skill. Lasts until the actor dies.
---@param unitId integer
---@param skillId integer The base id of the skill, which is the same for all levels.
---@param mainType integer The main type of the attribute whose bonus is increased.
---@param subType integer
---@param value integer The amount of the increase.
---@param valueType integer 0 = flat increase, 1 = increase in percent. Must be 1 if the bonus is itself a percentage.
function PandoraSystem.AddUnitSkillBuffEx(unitId, skillId, mainType, subType, value, valueType) end

---Increases the level of a hero's skill until the hero dies.
---@param unitId integer
---@param skillInitialId integer
---@param level integer
function PandoraSystem.AddUnitSkillLevel(unitId, skillInitialId, level) end

---Calls the handler once after a delay. Replaces an existing timer with the same name.
---@param ownerId integer
---@param name string
---@param duration integer The delay in ms. It is rounded up to a multiple of 32 ms, the length of a logic step.
---@param luaTable table?
---@param handler fun(table: table, args: any[]) Receives luaTable and a table with args.
---@param args any[]?
function PandoraSystem.AddUnitTimer(ownerId, name, duration, luaTable, handler, args) end

---Reports a monster's death to the first living monster with the given config id. Raises the event OnOtherDead on the receiver.
---@param senderId integer
---@param receiverConfigId integer
function PandoraSystem.BroadcastDeadMsgToUnit(senderId, receiverConfigId) end

---Divides src by dividend and truncates the result, or returns 0 if dividend is 0. Despite its name, dividend is the divisor.
---@param src int64|integer
---@param dividend int64|integer
---@return int64
function PandoraSystem.CalcDivision(src, dividend) end

---Returns src divided by dividend, rounded to three decimals, or 0 if dividend is 0. Despite its name, dividend is the divisor.
---@param src int64|integer
---@param dividend int64|integer
---@return number
function PandoraSystem.CalcDivisionF(src, dividend) end

---Multiplies two integers with 64-bit precision. Lua numbers only have 53 bits of integer precision.
---@param a int64|integer
---@param b int64|integer
---@return int64
function PandoraSystem.CalcMul(a, b) end

---Increases or decreases a custom field of an actor's behaviour tree. The value does not fall below 0.
---@param unitId integer
---@param fieldName string?
---@param changeValue integer
---@param isAdd boolean
function PandoraSystem.ChangeAICustomField(unitId, fieldName, changeValue, isAdd) end

---Changes the damage that the unit deals. The total bonus can only be negative if isNegative is set for this attribute in AttributeListingsConfig.
---@param actorId integer
---@param value integer The change in thousandths: 100 = +10 %. Pass a negative value to undo an earlier increase.
function PandoraSystem.ChangeAtkRate(actorId, value) end

---Adds or removes an attribute bonus. A revived hero loses these bonuses, so add them again on `OnRebirthFinish`.
---@param actorId integer
---@param isAdd boolean True to add the bonus, false to remove it.
---@param mainType integer
---@param subType integer
---@param value integer A percentage for percentage bonuses and for rate attributes (such as the critical hit rate), otherwise an absolute value.
---@param valueType ATTR_OVERLAY_TYPE|integer
function PandoraSystem.ChangeAttr(actorId, isAdd, mainType, subType, value, valueType) end

---Increases the damage that the unit takes from behind.
---@param actorId integer
---@param value integer The change in thousandths: 100 = +10 %. Pass a negative value to undo an earlier increase.
function PandoraSystem.ChangeBackDamageRate(actorId, value) end

---Sets a hero's HP at the start of the battle.
---@param unitId integer
---@param type integer If 1, value is subtracted from max HP. Otherwise, value is the HP that the hero starts with.
---@param value integer In internal HP units if type is 1, otherwise in thousandths of max HP.
function PandoraSystem.ChangeCurrentHp(unitId, type, value) end

---Increases the damage that the unit takes from the front.
---@param actorId integer
---@param value integer The change in thousandths: 100 = +10 %. Pass a negative value to undo an earlier increase.
function PandoraSystem.ChangeFaceDamageRate(actorId, value) end

---Changes the unit's HP by a fixed amount.
---@param ownerId integer
---@param casterId integer
---@param value int64|integer The change in HP as displayed to the player. Positive values heal, negative values deal damage.
function PandoraSystem.ChangeFixHp(ownerId, casterId, value) end

---Changes the remaining lifetime of a summon.
---@param monsterId integer
---@param masterId integer
---@param changeType integer 0 extends the lifetime. Any other value shortens it.
---@param changeValue integer The change in ms. 0 makes the lifetime unlimited.
function PandoraSystem.ChangeJobSummonLifeTime(monsterId, masterId, changeType, changeValue) end

---Increases or decreases a counter that all scripts of the unit share. Decreasing the counter cannot make it negative, but adding a negative changeValue can. The counter is reset when the unit dies.
---@param unitId integer
---@param type integer
---@param changeValue integer
---@param isAdd boolean
function PandoraSystem.ChangePandoraEnergy(unitId, type, changeValue, isAdd) end

---Deals damage equal to value/1000 of the unit's current HP.
---@param ownerId integer
---@param casterId integer
---@param value integer
function PandoraSystem.ChangeRateHpWithCurrentHp(ownerId, casterId, value) end

---Deals damage in proportion to the unit's current HP, but does not reduce its HP below a minimum.
---@param ownerId integer
---@param casterId integer
---@param rate integer The damage in thousandths of the current HP.
---@param threshold integer The minimum HP in thousandths of max HP.
function PandoraSystem.ChangeRateHpWithCurrentHpAndThreshold(ownerId, casterId, rate, threshold) end

---Deals damage equal to value/1000 of the unit's max HP.
---@param ownerId integer
---@param casterId integer
---@param value integer
function PandoraSystem.ChangeRateHpWithMaxHp(ownerId, casterId, value) end

---Deals damage proportional to the unit's max HP, but does not reduce its HP below a minimum.
---@param ownerId integer
---@param casterId integer
---@param rate integer The damage in thousandths of max HP.
---@param threshold integer The minimum HP in thousandths of max HP.
function PandoraSystem.ChangeRateHpWithMaxHpAndThreshold(ownerId, casterId, rate, threshold) end

---Increases max HP. The current HP is scaled by the same factor.
---@param actorId integer
---@param rate integer The change in thousandths: 100 = +10 %. Pass the negated rate to undo an increase.
function PandoraSystem.ChangeRateMaxHp(actorId, rate) end

---Temporarily raises the level of a hero's skill, or lowers it if `level` is negative. Takes effect the next time the skill comes off cooldown, and lasts for one cooldown cycle.
---@param unitId integer
---@param skillId integer
---@param level integer
function PandoraSystem.ChangeRealSkillLevel(unitId, skillId, level) end

---Temporarily changes the level of a hero's skills. For each skill, the change takes effect as soon as the skill is off cooldown, and ends when its next cooldown ends.
---@param unitId integer
---@param pandoraType integer The category of the affected skills (SkillsConfig.skillPandora).
---@param min integer Only skills that had at least this level at the start of the battle are affected.
---@param max integer Only skills that had at most this level at the start of the battle are affected.
---@param level integer The number of levels to add. Negative values subtract levels.
function PandoraSystem.ChangeRealSkillLevelByPandoraSkillType(unitId, pandoraType, min, max, level) end

---Replaces a skill with another one until `ResetSkillToActiveId` is called or the hero dies. If the hero is casting, the replacement is postponed.
---@param unitId integer
---@param srcSkillId integer
---@param targetSkillId integer The new skill. It must have a row in JobSkillsConfig for the hero's job.
function PandoraSystem.ChangeSkillRealId(unitId, srcSkillId, targetSkillId) end

---Sets the opacity of parts of the battle UI.
---@param alphaValue number The opacity from 0 to 1.
---@param posArray integer[]? The parts to change: 1 for the hero's status, 2 for the joystick, 3 for the skill buttons.
function PandoraSystem.ChangeUIPosAlpha(alphaValue, posArray) end

---Enables or disables one of a unit's abilities. Same as `SetUnitStateAbility`.
---@param unitId integer
---@param abilityId UNIT_ABILITY_TYPE|integer
---@param enable boolean
function PandoraSystem.ChangeUnitAbility(unitId, abilityId, enable) end

---Sets the scale of the model in percent.
---@param unitId integer
---@param scale integer
function PandoraSystem.ChangeUnitAvatarScale(unitId, scale) end

---Increases or decreases a hero's rage meter by value/1000 of its maximum.
---@param unitId integer
---@param value integer
---@param isAdd boolean
function PandoraSystem.ChangeUnitCurAngry(unitId, value, isAdd) end

---Adds or removes an effect that restores HP whenever the unit would die. Each script can add one effect. Only the effect with the highest priority is active.
---@param unitId integer
---@param configId integer
---@param pandoraUId integer
---@param isAdd boolean
function PandoraSystem.ChangeUnitDeathProtection(unitId, configId, pandoraUId, isAdd) end

---Moves a hero from layer 1 to layer 2 or back, with or without its summons. This only works in rooms with layers.
---@param unitId integer
---@param isCarrySummon boolean
function PandoraSystem.ChangeUnitSceneLayer(unitId, isCarrySummon) end

---Increases or decreases the playback speed of a hero's skill until the hero dies. The value is in thousandths of the normal speed.
---@param unitId integer
---@param skillId integer
---@param value integer
---@param isAdd boolean
function PandoraSystem.ChangeUnitSkillExtraPlaySpeed(unitId, skillId, value, isAdd) end

---Greys out a skill's button if status is false, otherwise restores it. The skill can still be cast either way.
---@param unitId integer
---@param skillId integer
---@param status boolean
function PandoraSystem.ChangeUnitSkillStatus(unitId, skillId, status) end

---Returns whether the buff is active on all enemies. Returns false if there are no enemies.
---@param unitId integer
---@param buffId integer
---@param onlyMaster boolean
---@return boolean
function PandoraSystem.CheckAllEnemyHasBuff(unitId, buffId, onlyMaster) end

---Returns whether a position is blocked by an obstacle or outside the current room. Also returns true if there is no current room.
---@param x integer
---@param y integer
---@param z integer
---@return boolean
function PandoraSystem.CheckPosIsInBlock(x, y, z) end

---Removes all shields, including the base shield.
---@param unitId integer
function PandoraSystem.ClearAllShield(unitId) end

---Removes the marks with the given id from the actor. If casterId is 0, marks of all casters are removed.
---@param unitId integer
---@param casterId integer
---@param markId integer
function PandoraSystem.ClearUnitMark(unitId, casterId, markId) end

---Removes items from a hero's inventory to pay the cost of a skill. Returns false if no single stack is large enough. In levels where skills do not consume this item, returns true without removing any items.
---@param unitId integer
---@param id integer
---@param num integer
---@return boolean
function PandoraSystem.ConsumeItem(unitId, id, num) end

---Creates an object that pulls in the enemies on its -x side. It then moves along the x axis and drags them along.
---@param confId integer
---@param comeId integer
---@param followId integer
---@param x integer
---@param y integer
---@param z integer
---@param effectSpeed integer The speed at which enemies are pulled in, in millimetres per second.
---@param effectBuffId integer Unused.
---@param rangeType integer The shape of the range: 0 for a sphere, 1 for a rectangle.
---@param rangeParam1 integer The radius of the sphere, or half the width of the rectangle (x axis), in ten-thousandths of a metre.
---@param rangeParam2 integer Half the depth of the rectangle (z axis) in ten-thousandths of a metre.
---@param summonMoveTime integer The time in ms before the object starts to move.
---@param summonSpeed integer The speed at which the object moves, in millimetres per second.
---@param summonMoveDir integer The direction of the movement: 0 for -x, any other value for +x.
---@return integer
function PandoraSystem.CreateAttractSummon(confId, comeId, followId, x, y, z, effectSpeed, effectBuffId, rangeType, rangeParam1, rangeParam2, summonMoveTime, summonSpeed, summonMoveDir) end

---Spawns a non-combat object and returns its entity id. The object is removed when its lifetime ends or the party leaves the room. For summons that fight, use `CreateSummonMonster`.
---@param confId integer The id of a row in SummonsConfig. This row also defines the object's lifetime.
---@param comeId integer The unit whose team the object joins.
---@param followId integer The object is removed together with this unit. Its model also moves with the unit, but its position in the battle logic does not. 0 = no unit.
---@param x integer
---@param y integer
---@param z integer
---@return integer
function PandoraSystem.CreateSummon(confId, comeId, followId, x, y, z) end

---Summons a monster with the given unit as its master, and returns the monster's entity id. The monster is removed when the party leaves the room, unless `isAcrossScene` is set in its config.
---With (unitId, confId, x, y, z, openAI, bufs, lifeTime, linkLife): The same as `CreateSummonMonster`, but also adds the given buffs to the monster.
---@overload fun(unitId: integer, confId: integer, x: integer, y: integer, z: integer, openAI: boolean, bufs: integer[]?, lifeTime?: integer, linkLife?: boolean): integer
---@param unitId integer
---@param confId integer
---@param x integer
---@param y integer
---@param z integer
---@param openAI boolean
---@param lifeTime? integer The lifetime of the monster in ms. 0 = unlimited.
---@param linkLife? boolean If true, the monster dies together with its master.
---@return integer
function PandoraSystem.CreateSummonMonster(unitId, confId, x, y, z, openAI, lifeTime, linkLife) end

---Creates a monster that lives for the given time in ms. Otherwise works like `CreateSummonMonster`.
---@param unitId integer
---@param confId integer
---@param x integer
---@param y integer
---@param z integer
---@param openAI boolean
---@param lifetime integer
---@return integer
function PandoraSystem.CreateSummonMonsterWithTime(unitId, confId, x, y, z, openAI, lifetime) end

---Plays an effect in front of the UI camera. Returns the effect's id.
---@param effName string?
---@param controlLife boolean
---@return integer
function PandoraSystem.CreateUICameraEff(effName, controlLife) end

---Destroys the visual effect that `ShowStatusWarnHud` spawned on the unit.
---@param entityId integer
function PandoraSystem.DestroyStatusWarnEffect(entityId) end

---Cancels all timers of the unit that were created with the given Lua table.
---With (ownerId, name): Cancels the timer with the given name.
---@overload fun(ownerId: integer, name: string)
---@param ownerId integer
---@param luaTable table?
function PandoraSystem.DestroyUnitTimer(ownerId, luaTable) end

---Cancels all of the unit's timers whose names start with the given prefix, including those started by C# code.
---@param ownerId integer
---@param prefix string?
function PandoraSystem.DestroyUnitTimerByPrefix(ownerId, prefix) end

---Makes a monster stand up if it is playing dead. Call `SetUnitFakeDead` with false first, or the monster lies down again immediately.
---@param unitId integer
function PandoraSystem.ExitLyingFakeDead(unitId) end

---Starts a script and deducts its cost from the unit's runes. Returns 0 if no script was started.
---@param unitId integer
---@param expendId integer The id of the row in RunesConfig that lists the available scripts and their costs.
---@param skillId integer
---@param skillHashCode integer
---@return integer
function PandoraSystem.ExpendRuneWithUnit(unitId, expendId, skillId, skillHashCode) end

---Adds two fractions. The sum has the larger of the two denominators and is rounded towards 0: 1/10 + 1/4 = 3/10.
---With (a, b): Adds an integer to a fraction. The result is exact.
---@overload fun(a: FFactor, b: int64|integer): FFactor
---@param a FFactor
---@param b FFactor
---@return FFactor
function PandoraSystem.FFactorAdd(a, b) end

---Divides two fractions, with the same rounding as `FFactorMutiply`. Returns 0 if b is 0.
---With (a, b): Divides a fraction by an integer, which must not be 0. The result is exact.
---@overload fun(a: FFactor, b: int64|integer): FFactor
---@param a FFactor
---@param b FFactor
---@return FFactor
function PandoraSystem.FFactorDivide(a, b) end

---Subtracts two fractions, with the same rounding as `FFactorAdd`.
---With (a, b): Subtracts an integer from a fraction. The result is exact.
---@overload fun(a: FFactor, b: int64|integer): FFactor
---@param a FFactor
---@param b FFactor
---@return FFactor
function PandoraSystem.FFactorMinus(a, b) end

---Multiplies two fractions. The result has the larger of the two denominators and a rounded numerator: 1/2 * 1/10 = 1/10, not 1/20.
---With (a, b): Multiplies a fraction by an integer. The result is exact.
---@overload fun(a: FFactor, b: int64|integer): FFactor
---@param a FFactor
---@param b FFactor
---@return FFactor
function PandoraSystem.FFactorMutiply(a, b) end

---Ends the script with the given uid. A script receives its own uid in OnInit.
---@param ownerId integer
---@param pandoraUid integer
function PandoraSystem.FinishPandora(ownerId, pandoraUid) end

---Releases an actor that is grabbed.
---@param unitId integer
function PandoraSystem.ForceBeGrabbedRelease(unitId) end

---Interrupts the skill that an actor is casting. If the actor is a hero, also ends the skill's cooldown.
---@param unitId integer
function PandoraSystem.ForceBreakAndReset(unitId) end

---Interrupts the skill that an actor is casting.
---@param unitId integer
function PandoraSystem.ForceBreakCurSkill(unitId) end

---Moves a hero or monster to the given position.
---@param unitId integer
---@param x integer
---@param y integer
---@param z integer
---@param face integer The direction that the unit faces: 1 for +x, any other value for -x.
---@param resetAI? boolean If true, interrupts the current AI action. A hero also stops casting, unless the skill is still in its cast time or charging phase.
function PandoraSystem.ForceChangeUnitPos(unitId, x, y, z, face, resetAI) end

---Puts a hero's skills on cooldown. If a skill has a QTE follow-up, the follow-up goes on cooldown instead.
---@param unitId integer
---@param skillIds? integer[] The full skill ids (including the level) as they were at the start of the battle. Only the first skill in each slot is supported. If nil or empty, all skills are affected.
function PandoraSystem.ForceEnterSkillCD(unitId, skillIds) end

---Kills a unit, even if it is invulnerable. Has no effect on a hero that is still protected after reviving.
---@param unitId integer
function PandoraSystem.ForceKillUnit(unitId) end

---Interrupts the current AI action of an actor, so that the AI selects a new one.
---@param unitId integer
function PandoraSystem.ForceResetAIAction(unitId) end

---Ends the cooldown of a monster's skill.
---@param monsterId integer
---@param skillId integer
function PandoraSystem.ForceResetMonsterSkillCD(monsterId, skillId) end

---Moves all nearby enemies of a unit to a point in the room. Also interrupts their skills and ends some of their buffs.
---@param unitId integer
---@param isOnlyMaster boolean
---@param distance integer The maximum distance between the unit and an enemy, in ten-thousandths of a metre. 0 = unlimited.
---@param posX integer The x coordinate of the point relative to the room's origin, in ten-thousandths of a metre.
---@param posZ integer The z coordinate of the point relative to the room's origin, in ten-thousandths of a metre.
---@param removeBuffTypes integer[]? The types of the buffs to end, from `BUFF_TYPE`.
function PandoraSystem.ForceSceneEnemyChangePosAndClearBuff(unitId, isOnlyMaster, distance, posX, posZ, removeBuffTypes) end

---Turns the unit towards a position.
---@param unitId integer
---@param faceX integer
---@param faceY integer
---@param faceZ integer
function PandoraSystem.ForceSetFace(unitId, faceX, faceY, faceZ) end

---Teleports a unit to the given position. If the position is blocked or outside the room, the unit moves only along the x or z axis, or not at all.
---@param unitId integer
---@param x integer
---@param y integer
---@param z integer
function PandoraSystem.ForceSetPosition(unitId, x, y, z) end

---Plays a clip in place of a battle idle animation, until another animation starts. Only affects idle actors.
---@param unitId integer
---@param type integer The animation to replace: 1 for the first battle idle animation, 2 for the second.
---@param aniName string? The path of the clip in the Animation folder, such as humanoid/idle.
function PandoraSystem.ForceUnitEnterIdleWithAni(unitId, type, aniName) end

---Makes a monster of type Summon, Invisible or JobSummon cast a skill.
---@param unitId integer
---@param skillId integer If this is a base id, skillLvSource in SummonsConfig determines the level of the skill. If skillLvSource is 2 (MasterHeroSoul), pass the id of the level instead.
function PandoraSystem.FreeSkill(unitId, skillId) end

---Returns a custom field of an actor's behaviour tree, or 0 if it is not set.
---@param unitId integer
---@param key string?
---@return integer
function PandoraSystem.GetAICustomField(unitId, key) end

---Returns the position stored under the given tag, in ten-thousandths of a metre. Returns the actor's own position if the tag is not set, or zeros if the actor does not exist.
---@param entityId integer
---@param tag string?
---@return integer[]
function PandoraSystem.GetActorTagPos(entityId, tag) end

---Returns the attackable enemies within the given distance, or nil if there are none.
---@param ownerId integer
---@param distance integer The maximum distance in ten-thousandths of a metre. 0 = unlimited.
---@return integer[]?
function PandoraSystem.GetAllEnemys(ownerId, distance) end

---Despite its name, returns the actor's allies, excluding the actor itself. The distance is in millimetres.
---@param actorId integer
---@param distance integer
---@return integer[]
function PandoraSystem.GetAllEnemysWithUnit(actorId, distance) end

---Returns the unit's living allies, except summons and other units that have a master.
---@param unitId integer
---@param includeSelf boolean
---@param distance? integer The maximum distance in millimetres. 0 = unlimited.
---@return integer[]
function PandoraSystem.GetAllFriendsWithUnit(unitId, includeSelf, distance) end

---Returns all heroes, including dead ones, or nil if there are none.
---@return integer[]?
function PandoraSystem.GetAllHeros() end

---Returns the total damage dealt by all players, on the same scale as the displayed damage numbers.
---@return int64
function PandoraSystem.GetAllHurtAmount() end

---Returns all monsters, including dead ones.
---@return integer[]
function PandoraSystem.GetAllMonsterEntityIds() end

---Returns the effective level of a hero's skill that is not assigned to a slot. For skills in a slot, use `GetUnitSkillLevel`. Returns -1 if the hero or the skill does not exist.
---@param actorId integer
---@param sourceBaseId integer
---@return integer
function PandoraSystem.GetBagSkillLevel(actorId, sourceBaseId) end

---Returns whether this is a multiplayer battle.
---@return boolean
function PandoraSystem.GetBattleMultiplyType() end

---Returns the bounds of the room as {minX, maxX, minZ, maxZ} in ten-thousandths of a metre, or zeros if there is no room.
---@return integer[]
function PandoraSystem.GetBattleSceneBlockSize() end

---Returns the time since the start of the battle in ms, excluding time spent in dialogue.
---@return integer
function PandoraSystem.GetBattleTime() end

---Returns the number of buffs with the given id, including inactive ones. A buff with several stacks counts once.
---@param targetId integer
---@param configId integer
---@return integer
function PandoraSystem.GetBuffCount(targetId, configId) end

---Returns a number that is unique within this battle, for example to identify an icon.
---@return integer
function PandoraSystem.GetBundleHash() end

---Returns the allies or enemies of a unit, or all units. Skips units that have a master, such as summons.
---@param unitId integer
---@param includeSelf boolean
---@param campType integer 0 for allies, 1 for enemies, any other value for all units.
---@param includeJobSummon boolean If true, includes monsters of the type JobSummon even though they have a master.
---@param distance? integer The maximum distance in millimetres. 0 = unlimited.
---@return integer[]
function PandoraSystem.GetCampUnitWithUnit(unitId, includeSelf, campType, includeJobSummon, distance) end

---Returns the number of empty slots among the hero's twelve skill slots.
---@param unitId integer
---@return integer
function PandoraSystem.GetCanUseEmptySkillSlots(unitId) end

---Returns the nearest enemy of an actor, or -1 if there is none.
---@param unitId integer
---@param maxDis integer The maximum distance in ten-thousandths of a metre. 0 = unlimited.
---@param isOnlyMaster? boolean
---@param isFace? boolean If true, only includes enemies in front of the actor.
---@return integer
function PandoraSystem.GetClosestEnemy(unitId, maxDis, isOnlyMaster, isFace) end

---Returns one of the current room's custom positions in ten-thousandths of a metre, or zeros if the index is invalid. The index is zero-based.
---@param posIndex integer
---@return integer[]
function PandoraSystem.GetCustomPosition(posIndex) end

---Returns the 3D distance between two points in ten-thousandths of a metre.
---@param pos1X integer
---@param pos1Y integer
---@param pos1Z integer
---@param pos2X integer
---@param pos2Y integer
---@param pos2Z integer
---@return integer
function PandoraSystem.GetDistance(pos1X, pos1Y, pos1Z, pos2X, pos2Y, pos2Z) end

---Returns the enemies of an actor. If isIncludeInvisible is false, skips monsters of type Invisible, which are helpers that attack on behalf of their master.
---@param unitId integer
---@param range integer The maximum distance in ten-thousandths of a metre. 0 = unlimited.
---@param isOnlyMaster boolean
---@param isIncludeInvisible boolean
---@return integer[]
function PandoraSystem.GetEnemyUnitsWithRange(unitId, range, isOnlyMaster, isIncludeInvisible) end

---Returns all units of other teams, including neutral ones, within a given radius of (posX, posZ).
---@param unitId integer
---@param posX integer
---@param posY integer Unused.
---@param posZ integer
---@param distance integer The radius in millimetres, unlike the coordinates, which are in ten-thousandths of a metre.
---@param height integer The maximum y coordinate of the units in ten-thousandths of a metre.
---@return integer[]
function PandoraSystem.GetEnemysByBox(unitId, posX, posY, posZ, distance, height) end

---Returns the unit with the given id, or nil if it does not exist. Scripts cannot access any members of the returned object.
---@param entityId integer
---@return any
function PandoraSystem.GetEntity(entityId) end

---Returns the horizontal distance between two units in ten-thousandths of a metre, or 0 if a unit does not exist.
---@param entity1 integer
---@param entity2 integer
---@return integer
function PandoraSystem.GetEntityXZDistance(entity1, entity2) end

---Creates the fraction a/b.
---@param a int64|integer
---@param b int64|integer
---@return FFactor
function PandoraSystem.GetFFactor(a, b) end

---Returns the nearest enemy monster in front of the unit, or 0 if there is none.
---@param ownerId integer
---@param monsterType integer The type of the monster, from `MONSTER_TYPE`. 0 = any type.
---@param distance integer The maximum distance in ten-thousandths of a metre. If this is 0, no monsters are found.
---@return integer
function PandoraSystem.GetFaceClosetsEnemy(ownerId, monsterType, distance) end

---Returns the enemies in a sector in front of the actor, or nil if there are none. Distance and height are measured from the actor's position plus the offset.
---@param actorId integer
---@param angle integer Half the angle of the sector in degrees.
---@param distance integer The maximum 3D distance in ten-thousandths of a metre.
---@param height integer The maximum height in ten-thousandths of a metre.
---@param offsetX integer The offset along the world's x axis in ten-thousandths of a metre.
---@param offsetY integer The vertical offset in ten-thousandths of a metre.
---@param offsetZ integer The offset along the world's z axis in ten-thousandths of a metre.
---@return integer[]?
function PandoraSystem.GetFaceFanShapedUnits(actorId, angle, distance, height, offsetX, offsetY, offsetZ) end

---Returns the enemy that is farthest from the actor, or 0 if there is none.
---@param unitId integer
---@param maxDis integer The maximum distance in ten-thousandths of a metre. 0 = unlimited.
---@param isOnlyMaster boolean
---@param isFace boolean If true, only includes enemies in front of the actor.
---@return integer
function PandoraSystem.GetFarthestEnemy(unitId, maxDis, isOnlyMaster, isFace) end

---Returns the level of the hero's main pet, or 0 if it has none.
---@param unitId integer
---@return integer
function PandoraSystem.GetFightPetLevel(unitId) end

---Returns whether the hero is in the rage state.
---@param unitId integer
---@return boolean
function PandoraSystem.GetHeroIsAngrying(unitId) end

---Returns the id of the hero's job.
---@param unitId integer
---@return integer
function PandoraSystem.GetHeroJobId(unitId) end

---Returns the player's job setting for the given key, or 0 if it is not set.
---@param actorId integer
---@param key integer
---@return integer
function PandoraSystem.GetHeroJobSetting(actorId, key) end

---Returns the sum of the growth levels of the hero's equipment.
---@param unitId integer
---@param equipPos integer The equipment slot to count (an EquipType). Ignored if isAll is true.
---@param isAll boolean Whether to count all slots.
---@return integer
function PandoraSystem.GetHeroUnitEquipGLv(unitId, equipPos, isAll) end

---Returns the sum of the upgrade levels of the hero's equipment.
---@param unitId integer
---@param equipPos integer The equipment slot to count (an EquipType). Ignored if isAll is true.
---@param isAll boolean Whether to count all slots.
---@return integer
function PandoraSystem.GetHeroUnitEquipSLv(unitId, equipPos, isAll) end

---Returns the sum of the upgrade and growth levels of the hero's equipment.
---@param unitId integer
---@param equipPos integer The equipment slot to count (an EquipType). Ignored if isAll is true.
---@param isAll boolean Whether to count all slots.
---@return integer
function PandoraSystem.GetHeroUnitEquipStrength(unitId, equipPos, isAll) end

---Returns the weaponType of the hero's weapon, or 0 if it has none.
---@param unitId integer
---@return integer
function PandoraSystem.GetHeroWeaponType(unitId) end

---Returns whether the unit has a master.
---@param unitId integer
---@return boolean
function PandoraSystem.GetIsSummons(unitId) end

---Returns the id of the local player's hero. Only use it for display purposes, because the result differs between clients.
---@return integer
function PandoraSystem.GetMainActorEntityId() end

---Returns the monster's id in MonstersConfig, or 0 for other units.
---@param unitId integer
---@return integer
function PandoraSystem.GetMonsterConfigIdByUnitId(unitId) end

---Returns the `SUMERU_MONSTERGROUP_TYPE` of the monster's spawn point, or -1 if the unit was not created by a spawn point.
---@param unitId integer
---@return integer
function PandoraSystem.GetMonsterCreatePointType(unitId) end

---Returns the living monsters with the given config id.
---@param configId integer
---@return integer[]
function PandoraSystem.GetMonsterEntityByConfigId(configId) end

---Returns the living monsters with the given config ids. The result is in the same order as configIds.
---@param configIds integer[]?
---@return integer[]
function PandoraSystem.GetMonsterEntityByConfigIds(configIds) end

---Returns the number of living monsters with the given config ids.
---@param monsterConfigIds integer[]?
---@return integer
function PandoraSystem.GetMonsterNumByConfigId(monsterConfigIds) end

---Returns the type of a monster, or None for other units.
---@param unitId integer
---@return MONSTER_TYPE
function PandoraSystem.GetMonsterType(unitId) end

---Returns the monsters with the given config id, including dead ones.
---@param configId integer
---@return integer[]
function PandoraSystem.GetMonsterUnitIdByconfigId(configId) end

---Returns the id of the nearest enemy without the given buff, or 0 if there is none.
---@param unitId integer
---@param distance integer The maximum distance in ten-thousandths of a metre. Must be positive.
---@param isFace boolean If true, only includes enemies in front of the unit.
---@param isOnlyMaster boolean If true, excludes units that have a master, such as summons.
---@param buffId integer
---@return integer
function PandoraSystem.GetNearestEnemyWithoutBuff(unitId, distance, isFace, isOnlyMaster, buffId) end

---Returns the id of the nearest living monster that matches the criteria, or 0 if there is none.
---@param unitId integer
---@param monsterBuffId integer Must not be 0, but the value has no other effect.
---@param distance integer The maximum distance in ten-thousandths of a metre. 0 = unlimited.
---@param monsterConfigIds integer[]? The allowed config ids of the monster. Empty = any.
---@param maxPandoraLevel integer The maximum value of the monster's custom AI field "pandora60099Param".
---@return integer
function PandoraSystem.GetPandora60099Target(unitId, monsterBuffId, distance, monsterConfigIds, maxPandoraLevel) end

---Returns a counter set by `ChangePandoraEnergy`, or 0 if it is not set.
---@param unitId integer
---@param type integer
---@return integer
function PandoraSystem.GetPandoraEnergy(unitId, type) end

---Returns a value set by `SetPandoraUniqueValue`. Returns 0 if it is not set, or -1 if the actor does not exist or the key is empty.
---@param unitId integer
---@param key string?
---@return integer
function PandoraSystem.GetPandoraUniqueValue(unitId, key) end

---Returns the id of a passive skill at its current level, or 0 if the actor does not have the skill.
---@param unitId integer
---@param initialSkillId integer
---@return integer
function PandoraSystem.GetPassiveSkillId(unitId, initialSkillId) end

---Returns the id of the first living hero that is close enough to pick up an object, or -1 if there is none.
---@param ownerId integer Unused.
---@param ballId integer
---@param distance integer The maximum 3D distance in millimetres from the hero to the point on the ground below the object.
---@return integer
function PandoraSystem.GetPickBallHeroId(ownerId, ballId, distance) end

---Picks a random 1-based index, using the given weights. Returns 0 if there are no weights, or if all of them are 0.
---@param length integer The number of weights to use, from the start of the table.
---@param luaTable table The weights as integers.
---@return integer
function PandoraSystem.GetRandomWeight(length, luaTable) end

---Returns the actor's allies or enemies inside a sphere around the given point. Excludes the actor itself.
---@param actorId integer
---@param posX integer
---@param posY integer
---@param posZ integer
---@param camp integer 0 for allies, any other value for enemies.
---@param distance integer The radius in millimetres, unlike the coordinates, which are in ten-thousandths of a metre.
---@return integer[]
function PandoraSystem.GetRangeEnemy(actorId, posX, posY, posZ, camp, distance) end

---Returns the enemies in range of an actor.
---@param actorId integer
---@param rangeType integer The shape of the range: 0 for a sphere, 1 for a rectangle.
---@param x integer The radius of the sphere, or half the size of the rectangle along the x axis, in ten-thousandths of a metre.
---@param y integer Half the size of the rectangle along the z axis, in ten-thousandths of a metre.
---@return integer[]
function PandoraSystem.GetRangeEnemyWithUnit(actorId, rangeType, x, y) end

---Returns the enemies or allies of an actor.
---@param actorId integer
---@param distance integer The maximum distance in ten-thousandths of a metre. 0 = unlimited.
---@param isEnemy boolean If true, returns enemies. Otherwise, returns allies and the actor itself.
---@param isFace boolean If true, only returns units that the actor is facing and that are facing the actor.
---@param isOnlyMaster boolean If true, returns an empty array for an actor that has a master.
---@return integer[]
function PandoraSystem.GetRangeFaceUnit(actorId, distance, isEnemy, isFace, isOnlyMaster) end

---Returns all heroes, even if they are dead or out of range, followed by the summons from `GetRangeJobSummons`.
---@param unitId integer
---@param centerX integer
---@param centerZ integer
---@param radius integer
---@return integer[]
function PandoraSystem.GetRangeHeroAndSummons(unitId, centerX, centerZ, radius) end

---Returns the unit's summons of type JobSummon within a radius around the given point.
---@param unitId integer
---@param centerX integer
---@param centerZ integer
---@param radius integer The radius in millimetres, unlike the coordinates, which are in ten-thousandths of a metre. 0 = unlimited.
---@return integer[]
function PandoraSystem.GetRangeJobSummons(unitId, centerX, centerZ, radius) end

---Returns the enemies or allies in a rectangle around the actor. If rectX or rectY is 0, the range is unlimited.
---@param actorId integer
---@param rectX integer Half the width (x axis) in ten-thousandths of a metre.
---@param rectY integer The full depth (z axis) in ten-thousandths of a metre.
---@param isEnemy boolean If true, returns enemies. Otherwise, returns allies and the actor itself.
---@param isFace boolean If true, only returns units that the actor is facing and that are facing the actor.
---@param isOnlyMaster boolean If true, skips units that have a master.
---@return integer[]
function PandoraSystem.GetRectRangeFaceUnit(actorId, rectX, rectY, isEnemy, isFace, isOnlyMaster) end

---Returns the position of the first region of the given type, in ten-thousandths of a metre, or nil if there is none.
---@param type LevelSceneRegionConfigType|integer
---@return integer[]?
function PandoraSystem.GetRegionWithTypePos(type) end

---Returns the source unit's living allies with the given monster config id, excluding the source unit itself.
---@param configId integer
---@param srcId integer If this unit does not exist, returns all living monsters with the given config id.
---@param distance? integer The maximum distance in ten-thousandths of a metre. 0 = unlimited.
---@return integer[]
function PandoraSystem.GetSameCampMonsterEntityByConfigId(configId, srcId, distance) end

---Returns the id of the first living ally that has the given buff from the given caster, or 0 if there is none. The search includes the unit itself.
---@param unitId integer
---@param buffId integer
---@param casterId integer
---@return integer
function PandoraSystem.GetSameCampUnitIdWithBuffIdAndCasterId(unitId, buffId, casterId) end

---Returns the number of the unit's living allies, excluding the unit itself.
---@param unitId integer
---@param onlyMaster boolean
---@return integer
function PandoraSystem.GetSameCampUnitNum(unitId, onlyMaster) end

---Returns the number of living monsters with the given config ids. The same as `GetMonsterNumByConfigId`.
---@param monsterConfigIds integer[]?
---@return integer
function PandoraSystem.GetSceneAliveMonsters(monsterConfigIds) end

---Returns the centre of the unit's room at ground level, in ten-thousandths of a metre.
---@param unitId integer
---@return integer[]
function PandoraSystem.GetSceneCenter(unitId) end

---Returns the minimum x of the unit's room in ten-thousandths of a metre, or -1 if the unit does not exist.
---@param unitId integer
---@return integer
function PandoraSystem.GetSceneLeftX(unitId) end

---Converts a position from room to world coordinates. The result is on the ground and clamped to the bounds of the room.
---@param posX integer
---@param posY integer Unused.
---@param posZ integer
---@return integer[]
function PandoraSystem.GetScenePosByFixed(posX, posY, posZ) end

---Returns the maximum x of the unit's room in ten-thousandths of a metre, or -1 if the unit does not exist.
---@param unitId integer
---@return integer
function PandoraSystem.GetSceneRightX(unitId) end

---Returns the score that determines the bonuses of the hero's temporary equipment (see TempEquitAttrsConfig).
---@param unitId integer
---@return integer
function PandoraSystem.GetSelfLizhanScore(unitId) end

---Returns the number of soft cancels that an actor has left. A soft cancel interrupts one skill with another.
---@param entityId integer
---@return integer
function PandoraSystem.GetSoftSkillCount(entityId) end

---Returns the unit ids of the master's living summons of type JobSummon with the given monster id, or nil if there are none. If skillId is not 0, only includes monsters that were summoned by that skill.
---@param masterId integer
---@param skillId integer
---@param monsterId integer
---@return integer[]?
function PandoraSystem.GetSummonMonsterIds(masterId, skillId, monsterId) end

---Returns whether the AI of an actor is enabled. Also returns false while a monster's AI is paused, for example during a dialogue.
---@param unitId integer
---@return boolean
function PandoraSystem.GetUnitAIEnable(unitId) end

---Returns the current action state of a hero or monster, or None for other units.
---@param unitId integer
---@return ACTION_STATE
function PandoraSystem.GetUnitActionState(unitId) end

---Returns an attribute of a hero or monster, rounded down. Rates are returned in percent.
---@param actorId integer
---@param mainType integer The type of the attribute, from `BATTLE_ATTR_TYPE`.
---@param subType integer The attribute within this type.
---@return integer
function PandoraSystem.GetUnitAttrValue(actorId, mainType, subType) end

---Returns the model scale that a script has set, in percent. The default is 100.
---@param unitId integer
---@return integer
function PandoraSystem.GetUnitAvatarScale(unitId) end

---Returns a base attribute, rounded down.
---@param actorId integer
---@param type BATTLE_BASE_ATTR|integer
---@return integer
function PandoraSystem.GetUnitBaseAttr(actorId, type) end

---Returns the remaining time in ms of the first buff with the given id. Returns -1 if this buff is missing, disabled or from another caster.
---@param targetId integer
---@param buffId integer
---@param casterId? integer The expected caster of the buff. 0 = any caster.
---@return integer
function PandoraSystem.GetUnitBuffDuration(targetId, buffId, casterId) end

---Returns the highest skill level among the active buffs with the given id. A buff counts as level 1 if its BuffConfig row has no skillId. If casterId is 0, includes buffs from all casters.
---@param targetId integer
---@param buffId integer
---@param casterId? integer
---@return integer
function PandoraSystem.GetUnitBuffLevel(targetId, buffId, casterId) end

---Returns the base id (shared by all levels) of the skill that an actor is casting, or 0 if there is none. If this skill replaces another one, returns the base id of the original skill.
---@param unitId integer
---@return integer
function PandoraSystem.GetUnitCurFreeSkillId(unitId) end

---Returns an actor's current HP, without display scaling.
---@param actorId integer
---@return integer
function PandoraSystem.GetUnitCurHp(actorId) end

---Returns 1 if the unit faces +x and -1 if it faces -x, or 0 if it does not exist.
---@param unitId integer
---@return integer
function PandoraSystem.GetUnitFace(unitId) end

---Returns the HP of an actor in thousandths of max HP.
---@param actorId integer
---@return integer
function PandoraSystem.GetUnitHpPercent(actorId) end

---Returns the factor that converts an actor's internal HP to displayed HP. Callers must treat values below 1 as 1.
---@param unitId integer
---@return integer
function PandoraSystem.GetUnitHpRateInt(unitId) end

---Returns the id of the first living enemy or ally with the given buff, or 0 if there is none.
---@param unitId integer
---@param buffId integer
---@param isEnemy boolean
---@return integer
function PandoraSystem.GetUnitIdWithBuffId(unitId, buffId, isEnemy) end

---Returns the scene layer of a hero, or Layer0 for other units.
---@param unitId integer
---@return LayerSceneTag
function PandoraSystem.GetUnitLayer(unitId) end

---Returns the level of a hero or monster, or -1 for other units.
---@param unitId integer
---@return integer
function PandoraSystem.GetUnitLevel(unitId) end

---Returns the number of marks with the given id on the actor. If casterId is 0, marks of all casters are counted.
---@param unitId integer
---@param casterId integer
---@param markId integer
---@return integer
function PandoraSystem.GetUnitMarkNum(unitId, casterId, markId) end

---Returns the id of the unit's master, or 0 if it has none.
---@param unitId integer
---@return integer
function PandoraSystem.GetUnitMasterId(unitId) end

---Returns the unit's highest elemental attack or defence attribute (`BATTLE_ELEMENT_ATTR`). If several attributes are tied, returns all of them. Ignores DarkDef, AllAtk and AllDef.
---@param unitId integer
---@return integer[]
function PandoraSystem.GetUnitMaxElementType(unitId) end

---Returns an actor's max HP, without display scaling.
---@param actorId integer
---@return integer
function PandoraSystem.GetUnitMaxHp(actorId) end

---Returns the player's bound currency (LockMoney) divided by the given amount, rounded down.
---@param unitId integer
---@param perValue integer
---@return integer
function PandoraSystem.GetUnitMoneyLayer(unitId, perValue) end

---Returns the unit's position in ten-thousandths of a metre, or an empty list if the unit does not exist. y is the height.
---@param unitId integer
---@return integer[]
function PandoraSystem.GetUnitPosition(unitId) end

---Returns the scene layer of the unit, or Layer0 if the unit does not exist. Units in Layer1 cannot interact with units in Layer2.
---@param unitId integer
---@return LayerSceneTag
function PandoraSystem.GetUnitSceneLayer(unitId) end

---Returns the total of all shields as a percentage of max HP.
---@param unitId integer
---@return integer
function PandoraSystem.GetUnitShieldPercentValue(unitId) end

---Returns the level of a hero's skill, or 0 if the skill is not in a slot.
---@param unitId integer
---@param skillInitial integer
---@return integer
function PandoraSystem.GetUnitSkillLevel(unitId, skillInitial) end

---Returns the remaining time of a timer in ms, or 0 if it does not exist or has ended.
---@param ownerId integer
---@param name string
---@return integer
function PandoraSystem.GetUnitTimerLeft(ownerId, name) end

---Returns the unit's `ENTITY_TYPE`, or -1 if the unit does not exist. Units created by `CreateSummon` have the type Hero.
---@param unitId integer
---@return integer
function PandoraSystem.GetUnitType(unitId) end

---Returns the base magic attack of the hero's weapon, without upgrades and other bonuses.
---@param unitId integer
---@return integer
function PandoraSystem.GetUnitWeaponMagicAttack(unitId) end

---Returns whether the actor has an active buff of the given type.
---@param actorId integer
---@param status BUFF_TYPE|integer
---@return boolean
function PandoraSystem.HasBuffStatus(actorId, status) end

---Returns whether the actor has the buff with the given hash, even if it is inactive.
---@param unitId integer
---@param buffHash integer
---@return boolean
function PandoraSystem.HashBuffWithHash(unitId, buffHash) end

---Makes a hero use the skill slot that contains the given skill. If the slot holds a skill chain, this casts the next skill in the chain, which may not be the given skill.
---@param unitId integer
---@param skillInitialId integer
function PandoraSystem.HeroFreeSkillByInitialId(unitId, skillInitialId) end

---Calls the Lua function CsharpBridge.HideClickRemoveBearUI, which is empty in the sample game.
function PandoraSystem.HideClickRemoveBearUI() end

---Hides an icon shown by `SetCycleUiMechData`.
---@param entityId integer
---@param mechHash integer
function PandoraSystem.HideCycleUiMechData(entityId, mechHash) end

---Calls the Lua function CsharpBridge.HideNeedBallColor, which is empty in the sample game.
---@param uid string?
function PandoraSystem.HideNeedBallColor(uid) end

---Clears the text shown by `ShowStatusWarnHud`.
---@param entityId integer
function PandoraSystem.HideStatusWarnHudTip(entityId) end

---Returns whether the unit is a boss.
---@param actorId integer
---@return boolean
function PandoraSystem.IsBoss(actorId) end

---Returns whether each of the given buffs is active on at least one enemy within the given distance.
---@param unitId integer
---@param distance integer The maximum distance in ten-thousandths of a metre. 0 = unlimited.
---@param isOnlyMaster boolean
---@param buffIds integer[]?
---@return boolean
function PandoraSystem.IsExistEnemyWithBuffId(unitId, distance, isOnlyMaster, buffIds) end

---Returns whether two units face each other along the x axis.
---@param unitId integer
---@param targetId integer
---@return boolean
function PandoraSystem.IsFaceToFace(unitId, targetId) end

---Returns whether the unit is a hero.
---@param entityId integer
---@return boolean
function PandoraSystem.IsHero(entityId) end

---Returns whether the hero has equipped the item with the given id.
---@param heroId integer
---@param equipId integer
---@return boolean
function PandoraSystem.IsHeroHasEquip(heroId, equipId) end

---Returns whether the player has equipped a rune item with the given id from RuneItemsConfig. This is unrelated to the runes that scripts add and consume.
---@param entityId integer
---@param configId integer
---@return boolean
function PandoraSystem.IsHeroHasRune(entityId, configId) end

---Returns whether a monster is lying on the ground and playing dead.
---@param unitId integer
---@return boolean
function PandoraSystem.IsInLyingFakeDead(unitId) end

---Returns whether the scene layers of two actors allow them to interact.
---@param x integer The entity id of the first actor.
---@param y integer The entity id of the second actor.
---@return boolean
function PandoraSystem.IsInSameLayer(x, y) end

---Despite its name, returns false if Pandora60200LevelTypes in the global configuration contains the current level type.
---@return boolean
function PandoraSystem.IsMatch60200LevelType() end

---Returns whether the unit is a monster. This includes summoned monsters.
---@param actorId integer
---@return boolean
function PandoraSystem.IsMonster(actorId) end

---Despite its name, returns true for all actors except monsters of the type Invisible. Ignores invisibility buffs.
---@param unitId integer
---@return boolean
function PandoraSystem.IsNotVisibleActor(unitId) end

---Returns the value that was last passed to `SetQteVisible` for a QTE skill.
---@param unitId integer
---@param skillId integer
---@return boolean
function PandoraSystem.IsQteVisible(unitId, skillId) end

---Calls the Lua function CsharpBridge.IsSuccClickRemoveBear, which is empty in the sample game.
---@param isSucc boolean
function PandoraSystem.IsSuccClickRemoveBear(isSucc) end

---Returns whether the unit exists and is alive.
---@param unitId integer
---@return boolean
function PandoraSystem.IsUnitAlive(unitId) end

---Returns whether the unit can be hit and is not in the Dead state.
---@param unitId integer
---@return boolean
function PandoraSystem.IsUnitCanBeAttack(unitId) end

---Returns whether two units are enemies. Neutral units have no enemies.
---@param unitId integer
---@param checkUnitId integer
---@return boolean
function PandoraSystem.IsUnitEnemy(unitId, checkUnitId) end

---Returns whether an actor is executing the given skill, at any level. This includes the cast time and the charging phase.
---@param unitId integer
---@param initialSkillId integer
---@return boolean
function PandoraSystem.IsUnitFreeSkillIdNow(unitId, initialSkillId) end

---Returns whether two units belong to the same team. Also returns true if both ids are the same.
---@param unitId integer
---@param checkUnitId integer
---@return boolean
function PandoraSystem.IsUnitFriend(unitId, checkUnitId) end

---Returns whether the actor has an active buff with the given id. If casterId is 0, it can come from any caster.
---@param targetId integer
---@param buffId integer
---@param casterId? integer
---@return boolean
function PandoraSystem.IsUnitHasBuff(targetId, buffId, casterId) end

---Returns whether a unit is in the aura with the given hash.
---@param haloOwner integer
---@param checkUniter integer
---@param haloHash integer
---@return boolean
function PandoraSystem.IsUnitInHalo(haloOwner, checkUniter, haloHash) end

---Returns whether an actor is casting a skill.
---@param unitId integer
---@return boolean
function PandoraSystem.IsUnitInSkillState(unitId) end

---Returns whether an actor is in the given action state.
---@param unitId integer
---@param state ACTION_STATE|integer
---@return boolean
function PandoraSystem.IsUnitInState(unitId, state) end

---Returns whether the actor has the shield with the given hash.
---@param unitId integer
---@param shieldHashCode integer
---@return boolean
function PandoraSystem.IsUnitShield(unitId, shieldHashCode) end

---Starts the cooldowns of all skills of all heroes if the given unit is alive.
---@param unitId integer
function PandoraSystem.JudgeUnitAliveSetAllRoleSkillEnterCD(unitId) end

---Destroys all destructible objects in the room.
function PandoraSystem.KillAllDestructible() end

---Kills the nearest enemy monster of type Common within the given distance. The distance is in ten-thousandths of a metre.
---@param ownerId integer
---@param distance integer
function PandoraSystem.KillClosestEnemy(ownerId, distance) end

---Kills the nearest enemy monster of type Common in front of the unit. The maximum distance is in ten-thousandths of a metre.
---@param ownerId integer
---@param distance integer
function PandoraSystem.KillFaceClosestEnemy(ownerId, distance) end

---Deals damage equal to the unit's max HP. Shields and protection effects still apply. If isShowBlood is false, the HP bar above a monster is not updated.
---@param entityId integer
---@param ignoreDeathAni? boolean
---@param isShowBlood? boolean
function PandoraSystem.KillUnit(entityId, ignoreDeathAni, isShowBlood) end

---Teleports the attacker to the far side of the target along the x axis, and turns it towards the target.
---@param attackerId integer
---@param distance integer The distance to the target in ten-thousandths of a metre.
---@param targetId? integer 0 = the current target of the attacker's AI.
function PandoraSystem.MoveToTargetBack(attackerId, distance, targetId) end

---Starts a script from BattlePandorasConfig on a unit.
---@param targetId integer
---@param pandoraId integer
function PandoraSystem.OpenPandora(targetId, pandoraId) end

---Same as `OpenPandora`, but passes two numbers to the script's OnInit function.
---@param targetId integer
---@param pandoraId integer
---@param par1 integer
---@param par2 integer
function PandoraSystem.OpenRandPandora(targetId, pandoraId, par1, par2) end

---Applies the given battle effect to the victim, as if one of the attacker's passive skills had hit it.
---@param attackerId integer
---@param victimId integer
---@param passiveSkillId integer The level-specific id of the passive skill, as returned by `GetPassiveSkillId`.
---@param effectId integer
function PandoraSystem.PassiveSkillDamage(attackerId, victimId, passiveSkillId, effectId) end

---Plays an effect at an attachment point of the unit's model. Returns the effect's id, or 0 if the actor is invisible.
---@param actorId integer
---@param effectPath string? A file name in the Effect folder.
---@param binding string? The name of the attachment point. Empty = the root of the model.
---@param controlLife? boolean
---@param isForceShow? boolean
---@return integer
function PandoraSystem.PlayBindEffect(actorId, effectPath, binding, controlLife, isForceShow) end

---Plays an effect at a position in world units, and returns the effect's id.
---@param actorId integer The unit that the effect belongs to, or 0 for none. Players can hide the effects of their own hero and allies.
---@param pos Vec3
---@param effectPath string?
---@param controlLife? boolean
---@param isForceShow? boolean
---@return integer
function PandoraSystem.PlayEffectToPosition(actorId, pos, effectPath, controlLife, isForceShow) end

---Plays an effect at an attachment point, even if the actor is invisible. Returns the effect's id.
---@param actorId integer
---@param effectPath string?
---@param binding string?
---@param pos Vec3 The offset from the attachment point in world units.
---@param angle Vec3 The rotation in degrees.
---@param controlLife? boolean
---@param isForceShow? boolean
---@return integer
function PandoraSystem.PlayEffectToUnitBinding(actorId, effectPath, binding, pos, angle, controlLife, isForceShow) end

---Plays an effect at the unit's current position. The effect does not follow the unit. Returns the effect's id.
---@param actorId integer
---@param effectPath string?
---@param controlLife? boolean
---@param isForceShow? boolean
---@return integer
function PandoraSystem.PlayNonBindEffectInTarget(actorId, effectPath, controlLife, isForceShow) end

---Plays an effect on the unit's model. To end the effect, pass the returned id to `ReleaseEffect`.
---@param actorId integer
---@param effectPath string?
---@param duration integer The duration of the effect in ms. Only applies to effects that are scene files with an EffectProgressPlayCtrl component. Other effects play at their normal speed.
---@return integer
function PandoraSystem.PlayProgressEffect(actorId, effectPath, duration) end

---Ends a QTE, so that its skill can no longer be cast. Each slot in which the QTE was active then continues its skill chain or starts its cooldown.
---@param unitId integer
---@param skillId integer
function PandoraSystem.QteExit(unitId, skillId) end

---Revives a unit and removes its buffs, marks and shields. For heroes, also removes their scripts and reverts script changes to attributes and skill levels. Scripts can apply these changes again when `OnRebirthFinish` is raised. To prevent a death, call this function in `OnLuaHpChange` when the HP is 0. To revive another unit as soon as it has died, call this function in `OnSceneUnitDead`. While the unit is dying, for example in `OnSelfWillDead` or in the "Stop" function of one of its scripts, this function only logs an error.
---@param rebirthUnitId integer
---@param activeUnitId integer Unused, but must be the id of an existing unit.
function PandoraSystem.RebirthUnit(rebirthUnitId, activeUnitId) end

---Heals a unit by a fixed amount or by a fraction of its max HP.
---@param ownerId integer
---@param casterId integer
---@param value integer If isFix is true, the amount of HP, in the same units as the HP shown to the player. Otherwise, thousandths of max HP.
---@param isFix boolean
function PandoraSystem.RecoverHp(ownerId, casterId, value, isFix) end

---Reduces the running cooldown of a skill, or of all skills if skillId is 0. Later cooldowns are not affected.
---@param unitId integer
---@param skillId integer
---@param reduceValue integer The reduction in thousandths of the configured cooldown.
---@param isConfigCd boolean If false, reduceValue is in thousandths of the remaining time instead.
---@param reduceFixed? integer An additional reduction in ms.
function PandoraSystem.ReduceInCoolDownSkillCD(unitId, skillId, reduceValue, isConfigCd, reduceFixed) end

---Reduces the cooldowns of the hero's skills until the hero dies.
---With (unitId, skillId, reduceValue, isConfigCd, reduceFixed): Reduces the current and all future cooldowns of a skill (0 = all skills) until the actor dies. Use a negative value to undo an earlier reduction.
---@overload fun(unitId: integer, skillId: integer, reduceValue: integer, isConfigCd?: boolean, reduceFixed?: integer)
---@param unitId integer
---@param levelMin integer Only affects skills of at least this level.
---@param levelMax integer Only affects skills of at most this level.
---@param type integer The unit of reduceValue: 1 for thousandths of the configured cooldown, any other value for ms.
---@param reduceValue integer The amount by which each cooldown is reduced.
function PandoraSystem.ReduceSkillCd(unitId, levelMin, levelMax, type, reduceValue) end

---Reduces the cooldowns of the hero's skills until the hero dies.
---@param unitId integer
---@param skillPandoraType integer The category of the affected skills (SkillsConfig.skillPandora). 0 = all.
---@param levelMin integer Only affects skills of at least this level.
---@param levelMax integer Only affects skills of at most this level.
---@param reduceValue integer The reduction in thousandths of the configured cooldown.
function PandoraSystem.ReduceSkillCdBySkillPandoraType(unitId, skillPandoraType, levelMin, levelMax, reduceValue) end

---Reduces the charge time of a skill. reduceValue is in thousandths of the configured time.
---@param unitId integer
---@param skillId integer
---@param reduceValue integer
function PandoraSystem.ReduceSkillChargeTime(unitId, skillId, reduceValue) end

---Reduces the time after which a charging skill is released automatically. reduceValue is in thousandths of the configured time.
---@param unitId integer
---@param skillId integer
---@param reduceValue integer
function PandoraSystem.ReduceSkillMaxChargeFreeTime(unitId, skillId, reduceValue) end

---Shortens the cancel window at the end of a skill, during which the next skill can be cast early.
---@param unitId integer
---@param skillId integer
---@param reduceValue integer The reduction in thousandths of the window's configured length.
---@param reduceFixed? integer An additional reduction in ms.
function PandoraSystem.ReduceSkillPreDetectTime(unitId, skillId, reduceValue, reduceFixed) end

---Reduces the cast time of a skill. reduceValue is in thousandths of the configured time.
---@param unitId integer
---@param skillId integer
---@param reduceValue integer
function PandoraSystem.ReduceSkillSingTime(unitId, skillId, reduceValue) end

---Registers a handler for an event of a unit. The handler stays registered until `RemoveUnitEvents` is called or the unit is destroyed.
---@param ownerId integer
---@param eventId BATTLE_UNIT_EVENT|integer
---@param luaTable table?
---@param handler (fun(table: table, type: integer, args: any[]))? Receives luaTable, the event id and a table with the event's arguments.
function PandoraSystem.RegisterUnitEvent(ownerId, eventId, luaTable, handler) end

---Ends the effect with the given id. Does nothing if the effect has already ended.
---@param instanceId integer
function PandoraSystem.ReleaseEffect(instanceId) end

---Removes at most `count` buffs with the given id, newest first.
---@param targetId integer
---@param buffId integer
---@param count integer
function PandoraSystem.RemoveBuffWithConfigId(targetId, buffId, count) end

---Ends all buffs with the given id.
---@param targetId integer
---@param buffId integer
function PandoraSystem.RemoveBuffWithId(targetId, buffId) end

---Ends all buffs with the given id that were applied by the given caster.
---@param targetId integer
---@param buffId integer
---@param casterId integer
function PandoraSystem.RemoveBuffWithIdsAndCasterId(targetId, buffId, casterId) end

---Stops the hero from automatically casting another skill after the given one.
---@param unitId integer
---@param preSkill integer
function PandoraSystem.RemoveHeroAutoFreeContinueSkillPair(unitId, preSkill) end

---Removes a modifier added by `AddSkillExtraData`.
---@param unitId integer
---@param removeHash integer
function PandoraSystem.RemoveSkillExtraData(unitId, removeHash) end

---Removes an entry added by `AddUnitCritProbability`.
---@param actorId integer
---@param data BattleCritData
function PandoraSystem.RemoveUnitCritProbability(actorId, data) end

---Removes all listeners that were registered with the given table.
---@param ownerId integer
---@param luaTable table
function PandoraSystem.RemoveUnitEvents(ownerId, luaTable) end

---Removes the shield with the given hash.
---@param unitId integer
---@param shieldHashCode integer
function PandoraSystem.RemoveUnitShield(unitId, shieldHashCode) end

---Removes an effect that converts healing into shields. Such effects are added by `AddUnitShieldCreator`.
---@param unitId integer
---@param creatorHashCode integer
function PandoraSystem.RemoveUnitShieldCreator(unitId, creatorHashCode) end

---Moves the model back to the position of its unit. The duration is in ms.
---@param unitId integer
---@param duration integer
function PandoraSystem.ResetAvatarTransformPos(unitId, duration) end

---Reverts a skill replacement made by `ChangeSkillRealId`.
---@param unitId integer
---@param realSkillId integer The id of the replacement skill, not of the original one.
function PandoraSystem.ResetSkillToActiveId(unitId, realSkillId) end

---Sends an event to an actor's behaviour tree. The AI must be enabled.
---@param unitId integer
---@param eventName string?
function PandoraSystem.SendAIEvent(unitId, eventName) end

---Sends a custom event to the room's current phase. This can start behaviours that are waiting for the event.
---@param eventName string?
function PandoraSystem.SendScenePhaseCustomEvent(eventName) end

---Raises an event on a unit. Notifies all listeners, both in scripts and in the game's own C# code.
---@param ownerId integer
---@param eventId integer
---@param args any[]?
function PandoraSystem.SendUnitEvent(ownerId, eventId, args) end

---Sets a custom field of an actor's behaviour tree, unless the field already has a non-zero value.
---@param unitId integer
---@param key string?
---@param defaultValue integer
function PandoraSystem.SetAICustomFieldDefault(unitId, key, defaultValue) end

---Selects the time window for soft cancels. During this window, another skill can interrupt the current one.
---@param unitId integer
---@param isSimple boolean If true, uses simpleSoftComboPreDetectTime in SkillsConfig, otherwise softComboPreDetectTime.
function PandoraSystem.SetActorSkillSoftTimeType(unitId, isSimple) end

---Stores a position for an actor.
---@param entityId integer
---@param tag string? The name that identifies the position. Not case-sensitive.
---@param x integer
---@param y integer
---@param z integer
function PandoraSystem.SetActorTagPos(entityId, tag, x, y, z) end

---Increases an attribute of an actor by the fraction fenzi/fenmu (1/10 = +10 %). Returns the accumulated bonus as {numerator, denominator}. Pass these values as nom and den in the next call.
---@param actorId integer
---@param subType integer The attribute, from `BATTLE_EXTRA_ATTR`.
---@param fenzi int64|integer The numerator of the increase.
---@param fenmu int64|integer The denominator of the increase, normally 1000.
---@param nom int64|integer The numerator that the previous call returned, or 0 for the first call.
---@param den int64|integer The denominator that the previous call returned, or 1 for the first call.
---@return int64[]
function PandoraSystem.SetAttenuationValue(actorId, subType, fenzi, fenmu, nom, den) end

---Same as `SetAttenuationValue`, but first multiplies the fraction (numerator fenzi, denominator fenmu) by a factor.
---@param actorId integer
---@param subType integer
---@param fenzi int64|integer
---@param fenmu int64|integer
---@param addValue integer The factor in thousandths.
---@param nom int64|integer
---@param den int64|integer
---@return int64[]
function PandoraSystem.SetAttenuationValue2(actorId, subType, fenzi, fenmu, addValue, nom, den) end

---Offsets the model from the position of its unit.
---@param unitId integer
---@param attackerId integer
---@param x integer The offset in millimetres. Positive values point away from the attacker.
---@param y integer The offset in millimetres. Positive values point up.
---@param duration integer The duration of the movement in ms.
function PandoraSystem.SetAvatarTransformShake(unitId, attackerId, x, y, duration) end

---Sets the value and the maximum of a boss's rage bar. The bar moves to the new value over the given time in ms. Only works for monsters with ragevalueOn in MonstersConfig.
---@param unitId integer
---@param current integer
---@param max integer
---@param time? integer
function PandoraSystem.SetBossRageProgress(unitId, current, max, time) end

---Shows or hides an image from UI/Atlas/Atlas_BuffIcon next to a boss HP bar. Only works for monsters with hpStyle 1 (Boss) in MonstersConfig.
---@param entityId integer
---@param iconRes string?
---@param enable boolean
function PandoraSystem.SetBossStyleCustomImgEnable(entityId, iconRes, enable) end

---Shows the name of a buff above a unit.
---@param unitId integer
---@param buffId integer
function PandoraSystem.SetBuffHudTip(unitId, buffId) end

---Sets the value and the maximum of the buff bar above a unit.
---@param unitId integer
---@param current integer
---@param max integer
function PandoraSystem.SetBuffProgress(unitId, current, max) end

---Sets whether the buff bar changes automatically.
---@param unitId integer
---@param isAutoChange boolean
---@param step? integer The change per second.
---@param changeDirection? integer 1 fills the bar. Any other value drains it.
function PandoraSystem.SetBuffProgressAutoChange(unitId, isAutoChange, step, changeDirection) end

---Shows or hides a custom countdown with the given remaining time in ms. In the sample game, this countdown shares its UI timer with SetRoomDownTime.
---@param isShow boolean
---@param time integer
function PandoraSystem.SetCustomDownTime(isShow, time) end

---Shows or updates an icon with a progress ring for a boss mechanic. lblContent is always shown with the icon, but tip is only shown while the icon is pressed. Create the icon's id (mechHash) with `GetBundleHash`.
---@param entityId integer
---@param mechHash integer
---@param icon string?
---@param tip string?
---@param lblContent string?
---@param cur integer
---@param max integer
function PandoraSystem.SetCycleUiMechData(entityId, mechHash, icon, tip, lblContent, cur, max) end

---Sets a second unit that is also damaged whenever the actor is hit. The actor still takes the full damage. The actor must already have a DamageJump buff.
---@param unitId integer
---@param targetUnitId integer
function PandoraSystem.SetDamageJumpBuffTarget(unitId, targetUnitId) end

---Enables or disables the automatic follow-up skills of a hero, which are defined by `SetHeroAutoFreeContinueSkillPair`.
---@param unitId integer
---@param isAutoFree boolean
function PandoraSystem.SetHeroAutoFreeContinueSkill(unitId, isAutoFree) end

---Sets the skill that the hero automatically casts after preSkill, if `SetHeroAutoFreeContinueSkill` has enabled this. Both parameters are base skill ids, which are shared by all levels of a skill.
---@param unitId integer
---@param preSkill integer
---@param nextSkill integer
function PandoraSystem.SetHeroAutoFreeContinueSkillPair(unitId, preSkill, nextSkill) end

---Shows how many monsters have been killed, and how many must be killed in total.
---@param num integer
---@param count integer
function PandoraSystem.SetKillMonsterNum(num, count) end

---Makes the hits of an invisible helper monster count as hits of its master's skill. masterSkillFreeHash identifies the cast of that skill.
---@param slaveId integer
---@param masterSkillId integer
---@param masterSkillFreeHash integer
function PandoraSystem.SetMasterSkillData(slaveId, masterSkillId, masterSkillFreeHash) end

---Sets an integer that the monster's behaviour tree can read. Calls made before the monster's first logic step are ignored.
---@param monsterId integer
---@param field string?
---@param value integer
function PandoraSystem.SetMonsterAICustomField(monsterId, field, value) end

---Shows or hides the name above a monster.
---@param monsterUnitId integer
---@param roleUnitId integer If this is the id of a hero, the name of the hero is added to the text, for example "Wolf, following Anna".
---@param bShow boolean
function PandoraSystem.SetMonsterName(monsterUnitId, roleUnitId, bShow) end

---Sets a named value that is shared by all scripts of the actor and survives its death.
---@param unitId integer
---@param key string?
---@param value integer
---@param changeTime integer The delay in ms before the value changes to changeValue. 0 = no new change, but a change from an earlier call still takes place.
---@param changeValue integer The value after the delay.
function PandoraSystem.SetPandoraUniqueValue(unitId, key, value, changeTime, changeValue) end

---Sets whether a hero's QTE skill can be cast.
---@param unitId integer
---@param skillId integer
---@param isEnableFree boolean
function PandoraSystem.SetQteFreeEnable(unitId, skillId, isEnableFree) end

---Sets whether the QTE skill with the given hash can be cast. Only affects QTE skills that have their own slot. The script of the QTE skill receives the hash in its OnInit function.
---@param unitId integer
---@param skillHash integer
---@param isEnableFree boolean
function PandoraSystem.SetQteFreeEnableWithHash(unitId, skillHash, isEnableFree) end

---Sets whether the QTE skill in the given slot can be cast. Has no effect if the slot does not hold a QTE skill.
---@param unitId integer
---@param slotId integer
---@param isEnableFree boolean
function PandoraSystem.SetQteFreeEnableWithSlot(unitId, slotId, isEnableFree) end

---Shows or hides a QTE skill on its button. If it is the follow-up of another skill, showing it also starts the QTE. Only QTE skills with their own slot can be hidden. Call `QteExit` before the script ends, otherwise the skill can remain available.
---@param unitId integer
---@param skillId integer
---@param isVisiable boolean
function PandoraSystem.SetQteVisible(unitId, skillId, isVisiable) end

---Shows or hides the room timer with the given remaining time in ms.
---@param isShow boolean
---@param time integer
function PandoraSystem.SetRoomDownTime(isShow, time) end

---Has no effect. The value is stored but never read.
---@param entityId integer
---@param isEnable boolean
function PandoraSystem.SetSelfInvisibleMonsterEffEnable(entityId, isEnable) end

---Shows or hides the button of a skill.
---@param unitId integer
---@param skillId integer
---@param isVisible boolean
function PandoraSystem.SetSlotVisibleWithSkillId(unitId, skillId, isVisible) end

---Shows or hides the button of a slot.
---@param unitId integer
---@param slotId integer
---@param isShow boolean
---@param duration? integer The duration in ms. -1 = unlimited.
function PandoraSystem.SetSlotVisibleWithSlotId(unitId, slotId, isShow, duration) end

---Sets how many times an actor can interrupt one skill with another (soft cancel).
---@param entityId integer
---@param count integer The maximum number of soft cancels. 0 removes limited soft cancels and hides their counter. It does not end unlimited ones.
---@param unlimitedOrNot? integer 0 = unlimited (`count` must still be positive).
function PandoraSystem.SetSoftSkillCount(entityId, count, unlimitedOrNot) end

---Sets the icon for soft cancels, which interrupt the current skill to cast another one. The UI of the sample game ignores this call.
---@param entityId integer
---@param res string?
function PandoraSystem.SetSoftSkillImg(entityId, res) end

---Enables or disables the AI of an actor. Disabling the AI does not stop an actor that is already moving. To stop it, call `ForceResetAIAction` immediately before disabling the AI. The game enables the AI of all monsters at the end of each dialogue. A hero that fights automatically gets its AI back in the next room, or 3 seconds after the player has stopped controlling it. To stop a unit for longer, disable its abilities Move and Attack with `SetUnitStateAbility`.
---@param unitId integer
---@param isEnable boolean
function PandoraSystem.SetUnitAIEnable(unitId, isEnable) end

---Ends the buff with the given hash.
---@param unitId integer
---@param buffHash integer
function PandoraSystem.SetUnitBuffDeadWithHash(unitId, buffHash) end

---Sets or removes a minimum for the unit's HP. OnUnitLockHpToggle is raised when this minimum first takes effect.
---@param unitId integer
---@param canLockHp boolean True to set the minimum, false to remove it.
---@param lockHpLine? integer The minimum in thousandths of max HP.
function PandoraSystem.SetUnitCanLockHp(unitId, canLockHp, lockHpLine) end

---Sets the icon in the circular countdown above a unit. The countdown is hidden until you call ShowHud(unit, HUD_TYPE.CircleCountdown, true).
---@param entityId integer
---@param icon string? The name of an image in UI/Atlas/Atlas_BuffIcon.
function PandoraSystem.SetUnitCircleCountdownImg(entityId, icon) end

---Sets the value and the maximum of the circular countdown above a unit. The countdown is hidden until you call ShowHud(unit, HUD_TYPE.CircleCountdown, true).
---@param entityId integer
---@param current integer
---@param max integer
function PandoraSystem.SetUnitCircleCountdownProgress(entityId, current, max) end

---Shows the energy bar above a unit, and sets the bar's value and maximum.
---@param entityId integer
---@param current integer
---@param max integer
function PandoraSystem.SetUnitEnergyProgress(entityId, current, max) end

---Sets whether a monster plays dead. The monster lies down as soon as it is idle. Until then, it can still walk and attack, unless the script disables its abilities Move and Attack with `SetUnitStateAbility`. Call `ExitLyingFakeDead` to make it stand up.
---@param unitId integer
---@param isFakeDead boolean
function PandoraSystem.SetUnitFakeDead(unitId, isFakeDead) end

---Shows an image above a unit for a limited time.
---@param unitId integer
---@param imgUrl string? The name of an image in UI/Atlas/Atlas_BattleFloat.
---@param time integer The duration in ms.
function PandoraSystem.SetUnitHudImg(unitId, imgUrl, time) end

---Shows or hides a text countdown above an actor.
---@param unitId integer
---@param time integer The time in ms, or 0 to hide the countdown.
function PandoraSystem.SetUnitHudTextCountdown(unitId, time) end

---Shows or hides a timer above an actor.
---@param unitId integer
---@param isBack boolean If true, the timer counts down, otherwise up.
---@param time integer The time in ms. 0 hides the timer.
---@param hudResName? string The font of the digits.
function PandoraSystem.SetUnitHudTime(unitId, isBack, time, hudResName) end

---Shows or hides a HUD element above a unit. The same as `ShowHud`.
---@param entityId integer
---@param hudType HUD_TYPE|integer
---@param isVisible boolean
function PandoraSystem.SetUnitHudVisible(entityId, hudType, isVisible) end

---Sets the unit's "HP locked" flag, and raises OnUnitLockHpToggle if the flag changes. The flag does not limit damage. To set a minimum HP, use `SetUnitCanLockHp`.
---@param unitId integer
---@param isLock boolean
function PandoraSystem.SetUnitLockHpStatus(unitId, isLock) end

---Moves a hero to the given layer, with or without its summons. This only works in rooms with layers.
---@param unitId integer
---@param layer LayerSceneTag|integer
---@param isCarrySummon? boolean
function PandoraSystem.SetUnitSceneLayer(unitId, layer, isCarrySummon) end

---Sets the unit's base shield, which does not expire. The value is in internal HP units, not displayed HP.
---@param unitId integer
---@param value int64|integer
function PandoraSystem.SetUnitShield(unitId, value) end

---Disables or enables an ability of a unit. Each call that disables an ability needs a matching call that enables it.
---@param unitId integer
---@param abilityType UNIT_ABILITY_TYPE|integer
---@param enable boolean
function PandoraSystem.SetUnitStateAbility(unitId, abilityType, enable) end

---Shows text above a unit for a limited time.
---@param unitId integer
---@param content string? The localization key of the text.
---@param time integer The duration in ms.
function PandoraSystem.SetUnitTipHudText(unitId, content, time) end

---Adds a target to the unit's list of locked targets, unless the target is an invisible monster. Projectiles and skills with the target type CasterLockEntityIndex select a target by its index in this list, starting at 0. Each target is used for only one cast: add it during this cast, or after the previous one has finished.
---@param unitId integer
---@param targetId integer
function PandoraSystem.SetUnitTrajectLockTargetId(unitId, targetId) end

---Shows a message about a boss. The text is a localization key.
---@param tips string?
function PandoraSystem.ShowBossTips(tips) end

---Calls the Lua function CsharpBridge.ShowClickRemoveBearUI, which is empty in the sample game.
---@param totaleTime integer
function PandoraSystem.ShowClickRemoveBearUI(totaleTime) end

---Shows a countdown in seconds.
---@param countTime integer
function PandoraSystem.ShowCountDownRaid(countTime) end

---Asks the UI to show or hide the countdown of a training dummy. The UI of the sample game ignores this call.
---@param uid string?
---@param totalTime integer
---@param isShow boolean
function PandoraSystem.ShowCountTimeWoodenMan(uid, totalTime, isShow) end

---Shows or hides a HUD element above a unit. A hidden HP bar stays hidden until this function shows it again.
---@param unitId integer
---@param hudType HUD_TYPE|integer
---@param isShow boolean
function PandoraSystem.ShowHud(unitId, hudType, isShow) end

---Calls the Lua function CsharpBridge.ShowNeedBallColor, which is empty in the sample game.
---@param uid string?
---@param totalTime integer
---@param idx integer
function PandoraSystem.ShowNeedBallColor(uid, totalTime, idx) end

---Calls the Lua function CsharpBridge.ShowNeedBallColorEffect, which is empty in the sample game.
---@param uid string?
---@param finish boolean
---@param time integer
function PandoraSystem.ShowNeedBallColorEffect(uid, finish, time) end

---Highlights a skill button. Like all functions for skill buttons, this only affects the client of the player who controls the hero.
---@param heroEntityId integer
---@param initSkillId integer
---@param isShow boolean
function PandoraSystem.ShowSkillActiveEff(heroEntityId, initSkillId, isShow) end

---Highlights the button of a slot.
---@param unitId integer
---@param skillSlotId integer
---@param isShow boolean
function PandoraSystem.ShowSkillSlotActiveEffect(unitId, skillSlotId, isShow) end

---Shows or hides the visual effect that `ShowStatusWarnHud` spawned on the unit.
---@param entityId integer
---@param isShow boolean
function PandoraSystem.ShowStatusWarnEffect(entityId, isShow) end

---Shows a warning bar above a unit.
---@param entityId integer
---@param runType StatusWarnHudType|integer If this is StatusWarnHudType.Time, the bar fills or empties by itself, and cur and max are in ms.
---@param cur integer
---@param max integer
---@param icon string? The name of an image in UI/Atlas/Atlas_BuffIcon.
---@param tip string? The displayed text.
---@param effect string? A visual effect to spawn on the unit.
---@param direction integer Only used with StatusWarnHudType.Time. 1 fills the bar, any other value empties it.
function PandoraSystem.ShowStatusWarnHud(entityId, runType, cur, max, icon, tip, effect, direction) end

---Applies the given battle effect to the victim, as if one of the attacker's skills had hit it. rotateY is unused.
---@param attackerId integer
---@param victimId integer
---@param skillHash integer
---@param effectId integer
---@param rotateY? number
function PandoraSystem.SkillDamage(attackerId, victimId, skillHash, effectId, rotateY) end

---Returns whether a monster can cast the skill, ignoring cooldowns. Also returns true if the monster is already casting any skill.
---@param monsterId integer
---@param skillId integer
---@return boolean
function PandoraSystem.SummonMonsterCanFreeSkill(monsterId, skillId) end

---Gives all elemental attack attributes of an actor the same bonuses as the strongest one.
---@param unitId integer
function PandoraSystem.SyncMaxElementAtkAttr(unitId) end

---Same as `SkillDamage`, but the hit comes from a projectile.
---@param attackerId integer
---@param victimId integer
---@param trajectoryId integer
---@param skillHash integer
---@param effectId integer
---@param rotateY integer The direction of the hit if the projectile no longer exists: 90 for +x, any other value for -x.
function PandoraSystem.TrajectoryDamage(attackerId, victimId, trajectoryId, skillHash, effectId, rotateY) end

---Moves a hero to the given layer like `SetUnitSceneLayer`. If isSceneLayerReborn is set in the global configuration, first kills the hero's summons and removes all buffs and other temporary effects from the hero. Does nothing if the scene layers are not active.
---@param unitId integer
---@param layer LayerSceneTag|integer
---@param isCarrySummon boolean
function PandoraSystem.TransferHeroSceneLayer(unitId, layer, isCarrySummon) end

---Raises the event OnTriggerPandoraEvent on an actor.
---@param unitId integer
---@param eventParam integer
function PandoraSystem.TriggerPandoraEvent(unitId, eventParam) end

---Returns whether the unit is a monster. For a summoned unit, checks its root owner instead. Returns false if any owner in the chain no longer exists.
---@param unitId integer
---@return boolean
function PandoraSystem.UnitIsMonster(unitId) end

---Makes the hero's pet cast its skill.
---@param unitId integer
function PandoraSystem.UnitPetFreeSkill(unitId) end

---Plays a shader effect on the unit's model.
---@param unitId integer
---@param name string?
---@param duration? number The duration in seconds. 0 = unlimited.
---@param speed? number The speed of the effect. 1 = normal speed.
function PandoraSystem.UnitPlayShaderEffect(unitId, name, duration, speed) end

---Plays a visual effect in which HP flows from the source to the unit.
---@param unitId integer
---@param srcUnitId integer
function PandoraSystem.UnitPlaySpecialRecoverHpEffect(unitId, srcUnitId) end

---Shows a speech bubble above a unit. bubbleId is the id of the text in BattleBubbletsConfig.
---@param unitId integer
---@param bubbleId integer
function PandoraSystem.UnitShowBubble(unitId, bubbleId) end

---Calls the Lua function CsharpBridge.UpdateClickRemoveBearUI, which is empty in the sample game.
---@param progress integer
---@param totale integer
function PandoraSystem.UpdateClickRemoveBearUI(progress, totale) end

---Updates the display of a hero's HP and shields.
---@param unitId integer
function PandoraSystem.UpdateEntityHpInfo(unitId) end

---Sends the event Battle_UpdatePandora30211 with the given arguments to the UI.
---@param maxCount integer
---@param cdTime integer
---@param ownerId integer
function PandoraSystem.UpdatePandora30211(maxCount, cdTime, ownerId) end

---Sends the event Battle_UpdatePandora30213 with the given lifetime in ms to the UI.
---@param lifetime integer
function PandoraSystem.UpdatePandora30213(lifetime) end

---Calls the Lua function CsharpBridge.UpdateTimeSpaceGateUI, which is empty in the sample game.
---@param uid string?
---@param progress integer
---@param totaleTime integer
function PandoraSystem.UpdateTimeSpaceGateUI(uid, progress, totaleTime) end

---Calls the Lua function CsharpBridge.UpdateTimeUICountdown, which is empty in the sample game.
---@param uid string?
---@param isShow boolean
---@param progress integer
---@param totalTime integer
---@param info? string
---@param idx? integer
function PandoraSystem.UpdateTimeUICountdown(uid, isShow, progress, totalTime, info, idx) end

---Calls the Lua function CsharpBridge.UpdateWoodenMan, which is empty in the sample game.
---@param uid string?
---@param num integer
function PandoraSystem.UpdateWoodenMan(uid, num) end

---Heals a unit like `RecoverHp`, but also applies the unit's healing bonuses.
---@param ownerId integer
---@param casterId integer Must not be 0.
---@param value integer
---@param isFix boolean True if value is an amount of HP, false if it is in thousandths of max HP.
function PandoraSystem.UseItemRecoverHp(ownerId, casterId, value, isFix) end

---@enum Platform
Platform = {
  Windows = 0,
  Linux = 1,
  MacOs = 2,
}

---The battle statistics of a player. In member names, "Amount" means damage and "be" means received.
---@class PlayerStatistics
---@overload fun(): PlayerStatistics
---@field activateTime GameStatistics
---@field angryRecoverIntTotal GameStatistics
---@field angryTimeIntTotal GameStatistics
---@field attackCount GameStatistics
---@field beCritAmount GameStatistics
---@field beCritCount GameStatistics
---@field beHitAmount GameStatistics
---@field beHitCount GameStatistics
---@field beMissCount GameStatistics
---@field critAmount GameStatistics
---@field critCount GameStatistics
---@field deathCount GameStatistics
---@field hurtAmount GameStatistics
---@field hurtBossAmount GameStatistics The damage that the player has dealt to bosses, excluding damage over time.
---@field missCount GameStatistics
---@field playerJobId integer
---@field playerLevel integer
---@field playerName string?
---@field playerUid int64
---@field rebornCount GameStatistics The number of times that the hero was revived with a revive coin. Revivals by scripts are not counted.
PlayerStatistics = {}

function PlayerStatistics:Dispose() end

---A light that illuminates nearby objects.
---@class PointLight: Component
---@overload fun(): PointLight
---@field Color Color
---@field Range number The range of the light in metres.
PointLight = {}

---The mouse or a finger on the screen.
---@class Pointer
---@field Delta Vec2 The pointer movement in this frame. In event handlers, this is the movement since the previous event.
---@field HoveredObject SceneObject? The UI object under the pointer.
---@field Id integer The id of the pointer: 0 for the mouse, 1 to 999 for touches, and 1000 or higher for buttons pressed with a keyboard shortcut.
---@field IsDown boolean `IsPressed` and `IsReleased` are only true during the frame in which the press starts or ends. Both can be true in the same frame if the click is very short.
---@field IsPressed boolean `IsPressed` and `IsReleased` are only true during the frame in which the press starts or ends. Both can be true in the same frame if the click is very short.
---@field IsReleased boolean `IsPressed` and `IsReleased` are only true during the frame in which the press starts or ends. Both can be true in the same frame if the click is very short.
---@field Position Vec2 The position in screen pixels, with the y axis pointing up.
Pointer = {}

---Raises events for pointer input on the object.
---@class PointerEvents: UiComponent
---@overload fun(): PointerEvents
---@field Click ValueSignal<Pointer>
---@field Down ValueSignal<Pointer>
---@field Drag ValueSignal<Pointer>
---@field DragBegan ValueSignal<Pointer>
---@field DragEnded ValueSignal<Pointer>
---@field Enter ValueSignal<Pointer>
---@field Exit ValueSignal<Pointer>
---@field HoldBegan ValueSignal<Pointer> Raised when a pointer has been held down on the object for half a second.
---@field Selected Signal Raised when the object is selected by a press. It stays selected until the player presses somewhere else.
---@field Up ValueSignal<Pointer>
---@field WhileHeld ValueSignal<Pointer> Raised every frame after `HoldBegan` until the pointer is released.
---@field WhileSelected Signal Raised every frame while the object is selected.
PointerEvents = {}

---Removes all listeners.
function PointerEvents:Clear() end

---Draws a polygon, either filled or as an outline. If it is filled, every point of its outline must be visible from the centre of the component.
---@class Polygon: UiComponent
---@overload fun(): Polygon
---@field BottomColor Color?
---@field Color Color
---@field LineWidth number The outline width, or 0 to fill the polygon.
---@field Points Vec2[] The vertices in canvas units, relative to the centre of the object.
Polygon = {}

---Applies the effects of the most recently enabled post-processing volume to the main camera. This also works while the camera of a cutscene is the main one.
---@class PostProcessing: Component
---@overload fun(): PostProcessing
---@field Current PostProcessing? The most recently enabled component, or nil if post-processing is disabled.
---@field VolumeMask integer A bit mask of the layers whose post-processing volumes apply.
PostProcessing = {}

---Returns an effect from the most recently enabled volume in `VolumeMask`, or nil if the effect is not enabled.
---@param name string
---@return PostProcessingEffect?
function PostProcessing:Find(name) end

---The settings of one post-processing effect.
---@class PostProcessingEffect
---@overload fun(): PostProcessingEffect
---@field Amount number
---@field Color Color
---@field Enabled boolean
PostProcessingEffect = {}

---A set of post-processing effects: "vignette", "grey", "tint" and "bloom". Changes affect all volumes that use the profile.
---@class PostProcessingProfile: Asset
---@overload fun(): PostProcessingProfile
---@field [any] PostProcessingEffect
PostProcessingProfile = {}

---Returns the effect with the given name, or nil if the profile does not contain it.
---@param name string
---@return PostProcessingEffect?
function PostProcessingProfile:Find(name) end

---Applies a post-processing profile to the main camera if the camera's `VolumeMask` includes the layer of this volume's object.
---@class PostProcessingVolume: Component
---@overload fun(): PostProcessingVolume
---@field Profile PostProcessingProfile?
PostProcessingVolume = {}

---An asset that can be instantiated in a scene, such as a model or a UI layout.
---@class Prefab: Asset
Prefab = {}

---Creates an instance of the prefab. Components are initialized after all objects have been created.
---@param parent? SceneObject
---@return SceneObject
function Prefab:Instantiate(parent) end

---Stores integers and strings by key in the user data folder. Can be used from any thread. Changes are saved at the end of the frame.
---@class Preferences
Preferences = {}

---@param key string
function Preferences.Delete(key) end

---@param key string
---@param defaultValue? integer
---@return integer
function Preferences.GetInt(key, defaultValue) end

---@param key string
---@param defaultValue? string
---@return string
function Preferences.GetString(key, defaultValue) end

---@param key string
---@return boolean
function Preferences.Has(key) end

---Saves all changes immediately. Returns false if that fails.
---@return boolean
function Preferences.Save() end

---@overload fun(key: string, value: string)
---@param key string
---@param value integer
function Preferences.Set(key, value) end

---Hides part of an effect if the selected graphics quality is too low.
---@class QualityShared: Component
---@overload fun(): QualityShared
---@field MaxLevel integer The lowest graphics quality at which the object is visible. 0 is the best quality, and higher values mean lower quality.
QualityShared = {}

---@param level integer
function QualityShared:ApplyQualityLevel(level) end

---A rotation. Euler angles are in degrees and are applied in the order z, x, y.
---@class Quat
---@overload fun(X: number, Y: number, Z: number, W: number): Quat
---@field EulerAngles Vec3 The rotation as Euler angles, each from 0 (inclusive) to 360 (exclusive). This is the inverse of `FromEuler`.
---@field Identity Quat
---@field W number
---@field X number
---@field Y number
---@field Z number
---@operator mul(Quat): Quat
Quat = {}

---@param degrees Vec3
---@return Quat
function Quat.FromEuler(degrees) end

---Interpolates between two rotations along the shorter path. The result is normalized.
---@param a Quat
---@param b Quat
---@param t number
---@return Quat
function Quat.Lerp(a, b, t) end

---Returns the rotation that points the z axis in the given direction, without roll. Returns the identity for a zero vector.
---@param direction Vec3
---@return Quat
function Quat.LookRotation(direction) end

---Rotates a vector.
---@param v Vec3
---@return Vec3
function Quat:Rotate(v) end

---Shows several values as a radar chart. The first value points up, and the others follow clockwise. The maximum value is 1.
---@class RadarMap: Component
---@overload fun(): RadarMap
RadarMap = {}

---@param values number[]
function RadarMap:SetValues(values) end

---A ray with an origin and a direction.
---@class Ray
---@overload fun(Origin: Vec3, Direction: Vec3): Ray
---@field Direction Vec3
---@field Origin Vec3
Ray = {}

---An axis-aligned rectangle, with y up.
---@class Rect
---@overload fun(X: number, Y: number, Width: number, Height: number): Rect
---@field Center Vec2
---@field Height number
---@field Right number
---@field Size Vec2
---@field Top number
---@field Width number
---@field X number
---@field Y number
Rect = {}

---@param p Vec2
---@return boolean
function Rect:Contains(p) end

---Returns the overlap of two rectangles. If they do not overlap, the result has a width or height of 0.
---@param a Rect
---@param b Rect
---@return Rect
function Rect.Intersect(a, b) end

---Updates the local resources to the version on the resource server. This file contains the update check.
---@class ResourcesUpdater: Component
---@overload fun(): ResourcesUpdater
---@field AreLoadedFilesOutdated boolean True if another process has updated the files, so the loaded resources are outdated.
---@field INSTALLDATA string
---@field IdleTimeoutSeconds number The time in seconds after which a request fails if the server sends no data.
---@field InstalledRelease string The version of the release from which the installed files come. Levels that are downloaded later do not count. Not valid while `IsUpdateRequired` is true. Empty if the release is unknown, or if the game runs from source files.
---@field IsFileCompress boolean Whether packaged files are compressed. Only the unused `MovePackagedAssetsOld` reads this field.
---@field IsLateUpdating boolean
---@field IsNeedDecompressLZMA boolean Whether the files on the server are LZMA-compressed. If so, the digests in the version list are those of the compressed data.
---@field IsSubpackage boolean
---@field IsUpdateRequired boolean Whether required files may be outdated or corrupted. If so, battles are blocked until an update is completed.
---@field PatchError ResourcesUpdater.ErrorState The error that stopped the background update. No event is raised for it, because the player may be in a battle.
---@field RVL string The file name of a version list.
---@field RVL_B string The name of the version list file. Only read by unused functions.
---@field SUBPACK_FILELIST string
---@field SUBPACK_UNZIPFILE string
---@field TEMPRVL string
---@field UpdateSubTotalSize integer The size of the patch archive in KiB.
---@field UpdateTotalNumber integer
---@field UpdateTotalSize integer
---@field UpdatedNumber integer
---@field UpdatedSize integer The size of the downloaded files in KiB.
---@field Version string?
---@field m_LateUpdateZipSize integer The total size of all patch archives in KiB.
ResourcesUpdater = {}

---Checks for updates. Reports the result through `CheckUpdateEvent`, or an error through `UpdateErrorEvent`.
function ResourcesUpdater:CheckUpdater() end

---Returns whether version `a` is the same as or newer than version `b`. A missing version counts as outdated.
---@param a string?
---@param b string?
---@return boolean
function ResourcesUpdater.CompareVersion(a, b) end

function ResourcesUpdater:ForceChangeToFullPackage() end

---@return boolean
function ResourcesUpdater:GetSilentDownLoadState() end

---@return boolean
function ResourcesUpdater:IsLateResUpdateFinish() end

---Finds the version in the text of a version list, without parsing the XML.
---@param text string?
---@return string?
function ResourcesUpdater.ParseVersionFromByte(text) end

---Returns the version from the first line of a version list file, or nil if it cannot be read.
---@param path string
---@return string?
function ResourcesUpdater.ParseVersionFromXML(path) end

---Parses a version list and returns its files, keyed by path. If a path occurs twice, the first entry is used.
---@param xml string
---@return any
---@return string
function ResourcesUpdater.ParserResVersionList(xml) end

---Prevents `StartLateUpdate` from starting an update. An update that is already running continues.
function ResourcesUpdater:PauseLateUpdate() end

---Deletes downloaded files that are older than the files in the game package. `MoveResFinishedEvent` is always raised at the end, even after an error.
function ResourcesUpdater:PrepareResource() end

---Destroys this updater and cancels its downloads. The background patch (see `SilentState`) is not cancelled and continues.
function ResourcesUpdater:RemoveUpdater() end

function ResourcesUpdater:RestartLateUpdate() end

function ResourcesUpdater:ResumeLateUpdate() end

---Sets the URL of the resource server for this updater and for `ResourcesManager`.
---@param url string?
function ResourcesUpdater:SetResServerUrl(url) end

---Sets the version of the files on the server. Must be called before `CheckUpdater`.
---@param version string?
function ResourcesUpdater:SetServerVersion(version) end

function ResourcesUpdater:SetSlientGetReward() end

---Downloads the patch archive. If an earlier updater is already downloading the archive, this updater takes over the download.
function ResourcesUpdater:StartDownload() end

function ResourcesUpdater:StartLateUpdate() end

---Resumes the silent patch (the background download of missing files) where it left off.
function ResourcesUpdater:StartSilentDownLoad() end

---Downloads the files that the last update check found. Does nothing if a download is already running.
function ResourcesUpdater:StartUpdate() end

function ResourcesUpdater:StopDownLoad() end

---@param value (fun(state: ResourcesUpdater.ResState))?
function ResourcesUpdater:add_CheckUpdateEvent(value) end

---@param value (fun())?
function ResourcesUpdater:add_MoveResFinishedEvent(value) end

---@param value (fun())?
function ResourcesUpdater:add_OnUnZipEnd(value) end

---@param value (fun(obj: number))?
function ResourcesUpdater:add_OnUnZipEvent(value) end

---@param value (fun())?
function ResourcesUpdater:add_OnUnZipStart(value) end

---@param value (fun())?
function ResourcesUpdater:add_OnUpdatingEvent(value) end

---@param value (fun(state: ResourcesUpdater.ErrorState))?
function ResourcesUpdater:add_UpdateErrorEvent(value) end

---@param value (fun(state: ResourcesUpdater.ResState))?
function ResourcesUpdater:remove_CheckUpdateEvent(value) end

---@param value (fun())?
function ResourcesUpdater:remove_MoveResFinishedEvent(value) end

---@param value (fun())?
function ResourcesUpdater:remove_OnUnZipEnd(value) end

---@param value (fun(obj: number))?
function ResourcesUpdater:remove_OnUnZipEvent(value) end

---@param value (fun())?
function ResourcesUpdater:remove_OnUnZipStart(value) end

---@param value (fun())?
function ResourcesUpdater:remove_OnUpdatingEvent(value) end

---@param value (fun(state: ResourcesUpdater.ErrorState))?
function ResourcesUpdater:remove_UpdateErrorEvent(value) end

---@enum ResourcesUpdater.ErrorState
ResourcesUpdater.ErrorState = {
  ---The state after an error has been reported. Further errors are ignored.
  MaxError = -1,
  None = 0,
  ServerRVLError = 1,
  LocalRVLError = 2,
  WriteFileError = 3,
  DeleteFileError = 4,
  FileMD5InValid = 5,
  NetError = 6,
}

---@enum ResourcesUpdater.ResState
ResourcesUpdater.ResState = {
  None = 0,
  NeedMove = 1,
  NeedUpdate = 2,
}

---The last completed step of the silent patch, which downloads missing files in the background. The next launch continues after this step.
---@enum ResourcesUpdater.SilentState
ResourcesUpdater.SilentState = {
  None = 0,
  DownLoadFinish = 1,
  UnZipFinish = 2,
  UpLoaclRVLFinish = 3,
  UpServerRVLFinish = 4,
  GetRewardFinish = 5,
}

---The mode of a player's skill page. It is passed to the UI scripts, which currently ignore it.
---@enum SKILLPAGE_MODE
SKILLPAGE_MODE = {
  ---Each slot contains a single skill.
  Rookie = 1,
  ---Each slot can contain several skills, which are cast as a combo.
  Master = 2,
}

---@enum SKILL_EXTRA_TYPE
SKILL_EXTRA_TYPE = {
  ---Additional damage in percent.
  FinalDamage = 1,
  ---Has no effect.
  AttackRange = 2,
  ---The number of extra units spawned each time the skill summons. Only used if isMultiMode is set.
  SummonOnceMax = 3,
  ---Cooldown reduction in ms.
  SkillCDFix = 4,
  ---Cooldown reduction in thousandths.
  SkillCDPercentage = 5,
  ---Additional skill strength in percent.
  SkillIncreaseRate = 6,
}

---The skill slots of a hero.
---@enum SKILL_SLOT
SKILL_SLOT = {
  Normal = 0,
  Slot1 = 1,
  Slot2 = 2,
  Slot3 = 3,
  Slot4 = 4,
  Slot5 = 5,
  Slot6 = 6,
  Slot7 = 7,
  Slot8 = 8,
  Slot9 = 9,
  Slot10 = 10,
  Slot11 = 11,
  Slot12 = 12,
  ZhuanZhi = 30,
  JueXing1 = 31,
  JueXing2 = 32,
  Buff1 = 40,
  Buff2 = 41,
  Buff3 = 42,
  TeChang1 = 50,
  TeChang2 = 51,
  TeChang3 = 52,
  TeChang4 = 53,
  TeChang5 = 54,
  TeChang6 = 55,
  TeChang7 = 56,
  TeChang8 = 57,
  TeChang9 = 58,
  TeChang10 = 59,
  Dodge = 80,
}

---The sky, fog and lighting of a scene.
---@class SceneEnvironment
---@overload fun(): SceneEnvironment
---@field AmbientColor Color The colour of the light in the shade.
---@field Backdrop Backdrop? The painted layers behind and in front of the stage, or nil to show only the sky.
---@field Floor any The floor on which shadows are drawn, or nil.
---@field FogColor Color
---@field FogEnabled boolean
---@field FogEnd number The distance from the camera in metres at which the fog reaches its full density.
---@field FogStart number The distance from the camera in metres at which the fog starts.
---@field RimColor Color The colour of the rim light on models.
---@field SkyColor Color
---@field SunColor Color
---@field SunDirection Vec3 The direction towards the sun.
SceneEnvironment = {}

---A scene file. It can be loaded as a scene or instantiated as part of another scene.
---@class SceneFile: Prefab
---@field Floor any The scene's floor, or nil if it has none.
SceneFile = {}

---A request to load another scene.
---@class SceneLoadRequest
---@field AllowSceneActivation boolean Whether the scene is activated as soon as it is loaded. Set this to false to delay the activation.
---@field IsDone boolean
---@field Name string
---@field Progress number The progress: 0 while the scene is loading, 0.9 when it is loaded, and 1 when it is active.
SceneLoadRequest = {}

---An object in the scene, with a transform, a parent, children and components.
---@class SceneObject
---@overload fun(name: string, parent?: SceneObject): SceneObject
---@field Active boolean Whether the object itself is active. `ActiveInScene` also takes its parents into account.
---@field ActiveInScene boolean Whether the object and all its ancestors are active.
---@field Children List<SceneObject>
---@field EulerAngles Vec3 The `Rotation` as Euler angles in degrees.
---@field Forward Vec3 The direction of the object's z axis in world space.
---@field Id integer A unique id, starting at 1. Ids are not reused while the program runs.
---@field IsAlive boolean False after the object was destroyed.
---@field IsStatic boolean Whether the object never moves. Static objects can be rendered more efficiently.
---@field IsValid boolean Whether the object is alive, and neither the object nor any of its ancestors is queued for destruction.
---@field KeepOnSceneChange boolean Whether this root object and its children are kept when the scene changes.
---@field Layer integer
---@field Name string
---@field Parent SceneObject?
---@field Position Vec3 The position relative to the parent.
---@field Right Vec3 The direction of the object's x axis in world space.
---@field Rotation Quat The rotation relative to the parent.
---@field Scale Vec3 The scale relative to the parent. Negative values mirror the object.
---@field Tag string A tag for finding the object, such as "MainCamera". See `FindByTag`.
---@field Up Vec3 The direction of the object's y axis in world space.
---@field WorldEulerAngles Vec3
---@field WorldPosition Vec3
---@field WorldRotation Quat
---@field WorldScale Vec3
SceneObject = {}

---@generic T
---@param type T
---@return T
function SceneObject:Add(type) end

---Copies the object with its children and components. Event handlers are not copied.
---@param parent? SceneObject
---@return SceneObject
function SceneObject:Clone(parent) end

---Destroys the object and its children at the end of the frame.
function SceneObject:Destroy() end

---Destroys the object and its children immediately.
function SceneObject:DestroyNow() end

---Finds a descendant by its path, such as "img_bg/btn_agree". Inactive objects are included.
---@param path string
---@return SceneObject?
function SceneObject:Find(path) end

---@generic T
---@param type T
---@return T?
function SceneObject:Get(type) end

---@generic T
---@param type T
---@param includeChildren? boolean
---@param includeInactive? boolean
---@return T[]
function SceneObject:GetAll(type, includeChildren, includeInactive) end

---@generic T
---@param type T
---@return T
function SceneObject:GetOrAdd(type) end

---Resets position, rotation and scale, so that the object is aligned with its parent.
function SceneObject:ResetTransform() end

---@param layer integer
---@param includeChildren boolean
function SceneObject:SetLayer(layer, includeChildren) end

---Changes the parent of the object.
---@param parent SceneObject? The new parent, or nil for a root object.
---@param keepWorldTransform? boolean Whether to keep the object's world transform instead of its local transform.
---@param index? integer The index among the parent's children, or -1 for the last position.
function SceneObject:SetParent(parent, keepWorldTransform, index) end

---Provides the size of the screen in pixels and captures screenshots. In headless mode, the size is 1280 x 720.
---@class Screen
---@field Height integer
---@field Width integer
Screen = {}

---Captures an area of the current frame, or the whole frame if `area` is nil. The area is in pixels, with the origin at the bottom left. Must be called at the end of the frame. In headless mode, the image is black.
---@param area Rect?
---@param onCaptured fun(obj: Bitmap)
function Screen.Capture(area, onCaptured) end

---Captures a region of the screen as a JPEG at the end of the current frame. The region is in pixels from the lower-left corner.
---@class ScreenTool
---@field GetInstance ScreenTool
ScreenTool = {}

---Returns the screen area of a UI element in pixels as { left, bottom, width, height }.
---@param rectTrans LayoutBox
---@return integer[]
function ScreenTool:GetRectScreenSize(rectTrans) end

---Captures a part of the screen. The area is clipped to the screen.
---@param rect Rect
---@param callback (fun(obj: string))?
function ScreenTool:ScreenCaptureRect(rect, callback) end

---@param callback (fun(obj: string))?
function ScreenTool:ScreenShotTex(callback) end

---A scrollable view of its first child. The player can scroll by dragging or with the mouse wheel.
---@class ScrollArea: UiComponent
---@overload fun(): ScrollArea
---@field Changed ValueSignal<Vec2>
---@field Offset Vec2 The scroll position in canvas units, with y down. (0, 0) is the top left corner of the content.
ScrollArea = {}

---Stops the inertial scrolling after a drag.
function ScrollArea:StopScrolling() end

---A scrollable list that reuses its row objects while the player scrolls. Its first child is the row template.
---@class ScrollList: UiComponent
---@overload fun(): ScrollList
---@field Columns integer The number of columns. If greater than 1, the items are laid out in a grid, one per cell.
---@field Spacing number
ScrollList = {}

---Updates a row if it is visible, or all visible rows if the index is -1.
---@param index? integer
function ScrollList:Refresh(index) end

---Scrolls a row to the top of the view.
---@param index integer
function ScrollList:ScrollTo(index) end

---Sets the number of items and scrolls to the top. `fillRow` receives a row object and an item index whenever an item becomes visible. Row objects are reused, so remove the listeners of the previous item before you add new ones.
---@param count integer
---@param fillRow fun(arg1: SceneObject, arg2: integer)
function ScrollList:Show(count, fillRow) end

---The source of a shield. PandoraScript is only used when a script converts healing into a shield.
---@enum ShieldCreatorSourceType
ShieldCreatorSourceType = {
  ---The shield was added directly by a script, not converted from healing.
  None = 0,
  PandoraScript = 1,
}

---An event that listeners can subscribe to. Listeners can be added and removed while the event is being raised.
---@class Signal
---@overload fun(): Signal
---@field Count integer
Signal = {}

---@param listener fun()
function Signal:Add(listener) end

function Signal:Clear() end

---Calls all listeners in order. An exception in one listener is logged and does not affect the others.
function Signal:Emit() end

---Removes a listener. If it was added several times, only the most recent occurrence is removed.
---@param listener fun()
function Signal:Remove(listener) end

---A slider for a number between `Min` and `Max`. Its child "Fill" shows the value as a bar. Its child "Knob" is the handle.
---@class Slider: Control
---@overload fun(): Slider
---@field Changed ValueSignal<number>
---@field IntegersOnly boolean Whether the value is rounded to an integer.
---@field Max number
---@field Min number
---@field Value number
Slider = {}

---Sets the value without raising `Changed`.
---@param value number
function Slider:SetWithoutSignal(value) end

---A sound that is generated from a definition or read from a 16-bit WAV file.
---@class Sound: Asset
---@field Length number The length in seconds.
Sound = {}

---An image for the UI: a vector drawing, a PNG file or a portrait of a 3D model.
---@class Sprite: Asset
---@field BorderWidth number The border width for nine-slice scaling, in canvas units. If it is 0, the whole sprite is stretched.
---@field Png string? The contents of the PNG file, or nil if the sprite is not a PNG.
---@field Portrait any
---@field Size Vec2 The original size in canvas units.
Sprite = {}

---Rasterizes a vector drawing to 8-bit RGBA pixels, starting with the top row.
---@param width integer
---@param height integer
---@return string
function Sprite:Rasterize(width, height) end

---Maps short names to sprites.
---@class SpriteSet: Asset
---@field [any] Sprite?
---@field Names List<string>
SpriteSet = {}

---Arranges the active children of the object in a row, a column or a grid.
---@class StackLayout: UiComponent
---@overload fun(): StackLayout
---@field Mode StackMode
---@field Padding Insets The space between the edges of the box and the children.
---@field Spacing number
StackLayout = {}

---@enum StackMode
StackMode = {
  Row = 0,
  Column = 1,
  Grid = 2,
}

System = {}

---@class System.BoolList: List<boolean>
---@overload fun(...): System.BoolList
System.BoolList = {}
function System.BoolList:Add(...) end
function System.BoolList:AddRange(...) end
function System.BoolList:AsReadOnly(...) end
function System.BoolList:BinarySearch(...) end
function System.BoolList:Clear(...) end
function System.BoolList:Contains(...) end
function System.BoolList:CopyTo(...) end
function System.BoolList:EnsureCapacity(...) end
function System.BoolList:Exists(...) end
function System.BoolList:Find(...) end
function System.BoolList:FindAll(...) end
function System.BoolList:FindIndex(...) end
function System.BoolList:FindLast(...) end
function System.BoolList:FindLastIndex(...) end
function System.BoolList:ForEach(...) end
function System.BoolList:GetEnumerator(...) end
function System.BoolList:GetRange(...) end
function System.BoolList:IndexOf(...) end
function System.BoolList:Insert(...) end
function System.BoolList:InsertRange(...) end
function System.BoolList:LastIndexOf(...) end
function System.BoolList:Remove(...) end
function System.BoolList:RemoveAll(...) end
function System.BoolList:RemoveAt(...) end
function System.BoolList:RemoveRange(...) end
function System.BoolList:Reverse(...) end
function System.BoolList:Slice(...) end
function System.BoolList:Sort(...) end
function System.BoolList:ToArray(...) end
function System.BoolList:TrimExcess(...) end
function System.BoolList:TrueForAll(...) end

---@class System.Convert
System.Convert = {}
function System.Convert.ChangeType(...) end
function System.Convert.FromBase64CharArray(...) end
function System.Convert.FromBase64String(...) end
function System.Convert.FromHexString(...) end
function System.Convert.GetTypeCode(...) end
function System.Convert.IsDBNull(...) end
function System.Convert.ToBase64CharArray(...) end
function System.Convert.ToBase64String(...) end
function System.Convert.ToBoolean(...) end
function System.Convert.ToByte(...) end
function System.Convert.ToChar(...) end
function System.Convert.ToDateTime(...) end
function System.Convert.ToDecimal(...) end
function System.Convert.ToDouble(...) end
function System.Convert.ToHexString(...) end
function System.Convert.ToHexStringLower(...) end
function System.Convert.ToInt16(...) end
function System.Convert.ToInt32(...) end
function System.Convert.ToInt64(...) end
function System.Convert.ToSByte(...) end
function System.Convert.ToSingle(...) end
function System.Convert.ToUInt16(...) end
function System.Convert.ToUInt32(...) end
function System.Convert.ToUInt64(...) end
function System.Convert.TryFromBase64Chars(...) end
function System.Convert.TryFromBase64String(...) end
function System.Convert.TryToBase64Chars(...) end
function System.Convert.TryToHexString(...) end
function System.Convert.TryToHexStringLower(...) end

---@class System.Directory
System.Directory = {}
function System.Directory.CreateDirectory(...) end
function System.Directory.CreateSymbolicLink(...) end
function System.Directory.CreateTempSubdirectory(...) end
function System.Directory.Delete(...) end
function System.Directory.EnumerateDirectories(...) end
function System.Directory.EnumerateFileSystemEntries(...) end
function System.Directory.EnumerateFiles(...) end
function System.Directory.Exists(...) end
function System.Directory.GetCreationTime(...) end
function System.Directory.GetCreationTimeUtc(...) end
function System.Directory.GetCurrentDirectory(...) end
function System.Directory.GetDirectories(...) end
function System.Directory.GetDirectoryRoot(...) end
function System.Directory.GetFileSystemEntries(...) end
function System.Directory.GetFiles(...) end
function System.Directory.GetLastAccessTime(...) end
function System.Directory.GetLastAccessTimeUtc(...) end
function System.Directory.GetLastWriteTime(...) end
function System.Directory.GetLastWriteTimeUtc(...) end
function System.Directory.GetLogicalDrives(...) end
function System.Directory.GetParent(...) end
function System.Directory.Move(...) end
function System.Directory.ResolveLinkTarget(...) end
function System.Directory.SetCreationTime(...) end
function System.Directory.SetCreationTimeUtc(...) end
function System.Directory.SetCurrentDirectory(...) end
function System.Directory.SetLastAccessTime(...) end
function System.Directory.SetLastAccessTimeUtc(...) end
function System.Directory.SetLastWriteTime(...) end
function System.Directory.SetLastWriteTimeUtc(...) end

---@class System.File
System.File = {}
function System.File.AppendAllBytes(...) end
function System.File.AppendAllBytesAsync(...) end
function System.File.AppendAllLines(...) end
function System.File.AppendAllLinesAsync(...) end
function System.File.AppendAllText(...) end
function System.File.AppendAllTextAsync(...) end
function System.File.AppendText(...) end
function System.File.Copy(...) end
function System.File.Create(...) end
function System.File.CreateSymbolicLink(...) end
function System.File.CreateText(...) end
function System.File.Decrypt(...) end
function System.File.Delete(...) end
function System.File.Encrypt(...) end
function System.File.Exists(...) end
function System.File.GetAttributes(...) end
function System.File.GetCreationTime(...) end
function System.File.GetCreationTimeUtc(...) end
function System.File.GetLastAccessTime(...) end
function System.File.GetLastAccessTimeUtc(...) end
function System.File.GetLastWriteTime(...) end
function System.File.GetLastWriteTimeUtc(...) end
function System.File.GetUnixFileMode(...) end
function System.File.Move(...) end
function System.File.Open(...) end
function System.File.OpenHandle(...) end
function System.File.OpenRead(...) end
function System.File.OpenText(...) end
function System.File.OpenWrite(...) end
function System.File.ReadAllBytes(...) end
function System.File.ReadAllBytesAsync(...) end
function System.File.ReadAllLines(...) end
function System.File.ReadAllLinesAsync(...) end
function System.File.ReadAllText(...) end
function System.File.ReadAllTextAsync(...) end
function System.File.ReadLines(...) end
function System.File.ReadLinesAsync(...) end
function System.File.Replace(...) end
function System.File.ResolveLinkTarget(...) end
function System.File.SetAttributes(...) end
function System.File.SetCreationTime(...) end
function System.File.SetCreationTimeUtc(...) end
function System.File.SetLastAccessTime(...) end
function System.File.SetLastAccessTimeUtc(...) end
function System.File.SetLastWriteTime(...) end
function System.File.SetLastWriteTimeUtc(...) end
function System.File.SetUnixFileMode(...) end
function System.File.WriteAllBytes(...) end
function System.File.WriteAllBytesAsync(...) end
function System.File.WriteAllLines(...) end
function System.File.WriteAllLinesAsync(...) end
function System.File.WriteAllText(...) end
function System.File.WriteAllTextAsync(...) end

---@class System.IntList: List<integer>
---@overload fun(...): System.IntList
System.IntList = {}
function System.IntList:Add(...) end
function System.IntList:AddRange(...) end
function System.IntList:AsReadOnly(...) end
function System.IntList:BinarySearch(...) end
function System.IntList:Clear(...) end
function System.IntList:Contains(...) end
function System.IntList:CopyTo(...) end
function System.IntList:EnsureCapacity(...) end
function System.IntList:Exists(...) end
function System.IntList:Find(...) end
function System.IntList:FindAll(...) end
function System.IntList:FindIndex(...) end
function System.IntList:FindLast(...) end
function System.IntList:FindLastIndex(...) end
function System.IntList:ForEach(...) end
function System.IntList:GetEnumerator(...) end
function System.IntList:GetRange(...) end
function System.IntList:IndexOf(...) end
function System.IntList:Insert(...) end
function System.IntList:InsertRange(...) end
function System.IntList:LastIndexOf(...) end
function System.IntList:Remove(...) end
function System.IntList:RemoveAll(...) end
function System.IntList:RemoveAt(...) end
function System.IntList:RemoveRange(...) end
function System.IntList:Reverse(...) end
function System.IntList:Slice(...) end
function System.IntList:Sort(...) end
function System.IntList:ToArray(...) end
function System.IntList:TrimExcess(...) end
function System.IntList:TrueForAll(...) end

---@class System.ObjectList: List<SceneObject>
---@overload fun(...): System.ObjectList
System.ObjectList = {}
function System.ObjectList:Add(...) end
function System.ObjectList:AddRange(...) end
function System.ObjectList:AsReadOnly(...) end
function System.ObjectList:BinarySearch(...) end
function System.ObjectList:Clear(...) end
function System.ObjectList:Contains(...) end
function System.ObjectList:CopyTo(...) end
function System.ObjectList:EnsureCapacity(...) end
function System.ObjectList:Exists(...) end
function System.ObjectList:Find(...) end
function System.ObjectList:FindAll(...) end
function System.ObjectList:FindIndex(...) end
function System.ObjectList:FindLast(...) end
function System.ObjectList:FindLastIndex(...) end
function System.ObjectList:ForEach(...) end
function System.ObjectList:GetEnumerator(...) end
function System.ObjectList:GetRange(...) end
function System.ObjectList:IndexOf(...) end
function System.ObjectList:Insert(...) end
function System.ObjectList:InsertRange(...) end
function System.ObjectList:LastIndexOf(...) end
function System.ObjectList:Remove(...) end
function System.ObjectList:RemoveAll(...) end
function System.ObjectList:RemoveAt(...) end
function System.ObjectList:RemoveRange(...) end
function System.ObjectList:Reverse(...) end
function System.ObjectList:Slice(...) end
function System.ObjectList:Sort(...) end
function System.ObjectList:ToArray(...) end
function System.ObjectList:TrimExcess(...) end
function System.ObjectList:TrueForAll(...) end

---@class System.Path
System.Path = {}
function System.Path.ChangeExtension(...) end
function System.Path.Combine(...) end
function System.Path.EndsInDirectorySeparator(...) end
function System.Path.Exists(...) end
function System.Path.GetDirectoryName(...) end
function System.Path.GetExtension(...) end
function System.Path.GetFileName(...) end
function System.Path.GetFileNameWithoutExtension(...) end
function System.Path.GetFullPath(...) end
function System.Path.GetInvalidFileNameChars(...) end
function System.Path.GetInvalidPathChars(...) end
function System.Path.GetPathRoot(...) end
function System.Path.GetRandomFileName(...) end
function System.Path.GetRelativePath(...) end
function System.Path.GetTempFileName(...) end
function System.Path.GetTempPath(...) end
function System.Path.HasExtension(...) end
function System.Path.IsPathFullyQualified(...) end
function System.Path.IsPathRooted(...) end
function System.Path.Join(...) end
function System.Path.TrimEndingDirectorySeparator(...) end
function System.Path.TryJoin(...) end

---@class System.PlayerUiInfoList: List<BattlePlayerUiInfo>
---@overload fun(...): System.PlayerUiInfoList
System.PlayerUiInfoList = {}
function System.PlayerUiInfoList:Add(...) end
function System.PlayerUiInfoList:AddRange(...) end
function System.PlayerUiInfoList:AsReadOnly(...) end
function System.PlayerUiInfoList:BinarySearch(...) end
function System.PlayerUiInfoList:Clear(...) end
function System.PlayerUiInfoList:Contains(...) end
function System.PlayerUiInfoList:CopyTo(...) end
function System.PlayerUiInfoList:EnsureCapacity(...) end
function System.PlayerUiInfoList:Exists(...) end
function System.PlayerUiInfoList:Find(...) end
function System.PlayerUiInfoList:FindAll(...) end
function System.PlayerUiInfoList:FindIndex(...) end
function System.PlayerUiInfoList:FindLast(...) end
function System.PlayerUiInfoList:FindLastIndex(...) end
function System.PlayerUiInfoList:ForEach(...) end
function System.PlayerUiInfoList:GetEnumerator(...) end
function System.PlayerUiInfoList:GetRange(...) end
function System.PlayerUiInfoList:IndexOf(...) end
function System.PlayerUiInfoList:Insert(...) end
function System.PlayerUiInfoList:InsertRange(...) end
function System.PlayerUiInfoList:LastIndexOf(...) end
function System.PlayerUiInfoList:Remove(...) end
function System.PlayerUiInfoList:RemoveAll(...) end
function System.PlayerUiInfoList:RemoveAt(...) end
function System.PlayerUiInfoList:RemoveRange(...) end
function System.PlayerUiInfoList:Reverse(...) end
function System.PlayerUiInfoList:Slice(...) end
function System.PlayerUiInfoList:Sort(...) end
function System.PlayerUiInfoList:ToArray(...) end
function System.PlayerUiInfoList:TrimExcess(...) end
function System.PlayerUiInfoList:TrueForAll(...) end

---@class System.TextList: List<string>
---@overload fun(...): System.TextList
System.TextList = {}
function System.TextList:Add(...) end
function System.TextList:AddRange(...) end
function System.TextList:AsReadOnly(...) end
function System.TextList:BinarySearch(...) end
function System.TextList:Clear(...) end
function System.TextList:Contains(...) end
function System.TextList:CopyTo(...) end
function System.TextList:EnsureCapacity(...) end
function System.TextList:Exists(...) end
function System.TextList:Find(...) end
function System.TextList:FindAll(...) end
function System.TextList:FindIndex(...) end
function System.TextList:FindLast(...) end
function System.TextList:FindLastIndex(...) end
function System.TextList:ForEach(...) end
function System.TextList:GetEnumerator(...) end
function System.TextList:GetRange(...) end
function System.TextList:IndexOf(...) end
function System.TextList:Insert(...) end
function System.TextList:InsertRange(...) end
function System.TextList:LastIndexOf(...) end
function System.TextList:Remove(...) end
function System.TextList:RemoveAll(...) end
function System.TextList:RemoveAt(...) end
function System.TextList:RemoveRange(...) end
function System.TextList:Reverse(...) end
function System.TextList:Slice(...) end
function System.TextList:Sort(...) end
function System.TextList:ToArray(...) end
function System.TextList:TrimExcess(...) end
function System.TextList:TrueForAll(...) end

---@class System.TextMap
---@overload fun(...): System.TextMap
System.TextMap = {}
function System.TextMap:Add(...) end
function System.TextMap:Clear(...) end
function System.TextMap:ContainsKey(...) end
function System.TextMap:ContainsValue(...) end
function System.TextMap:EnsureCapacity(...) end
function System.TextMap:GetEnumerator(...) end
function System.TextMap:GetObjectData(...) end
function System.TextMap:OnDeserialization(...) end
function System.TextMap:Remove(...) end
function System.TextMap:TrimExcess(...) end
function System.TextMap:TryAdd(...) end
function System.TextMap:TryGetValue(...) end

---@class System.Version
---@overload fun(...): System.Version
System.Version = {}
function System.Version:Clone(...) end
function System.Version:CompareTo(...) end
function System.Version.Parse(...) end
function System.Version:TryFormat(...) end
function System.Version.TryParse(...) end

---Provides information about the machine.
---@class SystemInfo
---@field GraphicsCardName string The name of the graphics card. Set when the window is created.
---@field InstallationId string A random id that identifies this installation.
---@field MemoryMb integer
---@field Model string
---@field ProcessorCount integer
---@field ProcessorMhz integer The clock speed in MHz, or 0 if it is unknown.
---@field ProcessorName string
SystemInfo = {}

---A file that is available as raw bytes and as text.
---@class TextAsset: Asset
---@overload fun(bytes: string): TextAsset
---@field Bytes string
---@field Text string The content decoded as UTF-8, without a byte-order mark.
TextAsset = {}

---A single-line text field. The `Label` on the same object displays the text.
---@class TextField: Control
---@overload fun(): TextField
---@field Changed ValueSignal<string>
---@field EditingEnded ValueSignal<string> Raised with the text when the field loses focus.
---@field MaxLength integer The maximum number of characters, or 0 for no limit.
---@field Placeholder string The hint that is shown while the field is empty and not focused.
---@field Submitted ValueSignal<string> Raised with the text when the player presses Return.
---@field Text string
TextField = {}

---The contents of a PNG file, with the width and height of the image in pixels. To display an image in the UI, use `Sprite` instead.
---@class Texture: Asset
---@field Height integer
---@field Png string
---@field Width integer
Texture = {}

---An on/off switch. The child object "On" is only active while the switch is on.
---@class Toggle: Control
---@overload fun(): Toggle
---@field Changed ValueSignal<boolean>
---@field Group ToggleGroup? The group that the toggle belongs to. Only one toggle in a group can be on at a time.
---@field IsOn boolean
Toggle = {}

---Sets the state without raising `Changed`.
---@param on boolean
function Toggle:SetWithoutSignal(on) end

---A group of toggles of which at most one can be on.
---@class ToggleGroup
---@overload fun(): ToggleGroup
---@field AllowSwitchOff boolean Whether the player can switch off the active toggle, so that no toggle in the group is on.
ToggleGroup = {}

---Animates a value towards a target. The setters return the tween, so that calls can be chained.
---@class Tween
Tween = {}

---Adds a callback that is called when the tween completes. Stopping the tween does not call it.
---@param action fun()
---@return Tween
function Tween:OnComplete(action) end

---Sets a delay in seconds before the tween starts.
---@param seconds number
---@return Tween
function Tween:SetDelay(seconds) end

---@param ease Ease|integer
---@return Tween
function Tween:SetEase(ease) end

---Sets how many times the tween runs. 0 repeats it forever. With `alternate`, every second run is played backwards.
---@param times integer
---@param alternate? boolean
---@return Tween
function Tween:SetLoopCount(times, alternate) end

---Stops the tween at its current value. Completion callbacks are not called, and chained tweens do not start.
function Tween:Stop() end

---Starts the given tween when this one ends. Returns the given tween, so that calls can be chained.
---@param next Tween
---@return Tween
function Tween:Then(next) end

---Makes the tween ignore `TimeScale`, so that it also runs while the game is paused.
---@return Tween
function Tween:UseRealTime() end

---Creates tweens, which start immediately and stop when their target is destroyed.
---@class Tweens
Tweens = {}

---Fades a UI group to the given opacity (0 to 1).
---With (source, to, seconds): Fades the volume of an audio source.
---@overload fun(source: AudioSource, to: number, seconds: number): Tween
---@param group UiGroup
---@param to number
---@param seconds number
---@return Tween
function Tweens.Fade(group, to, seconds) end

---@param o SceneObject
---@param to Vec3
---@param seconds number
---@param world? boolean
---@return Tween
function Tweens.Move(o, to, seconds, world) end

---Moves an object along a smooth curve from its current position through all points. With linear easing, each segment takes the same time.
---@param o SceneObject
---@param points Vec3[]
---@param seconds number
---@return Tween
function Tweens.MoveAlong(o, points, seconds) end

---@param o SceneObject
---@param to number
---@param seconds number
---@param world? boolean
---@return Tween
function Tweens.MoveX(o, to, seconds, world) end

---@param o SceneObject
---@param to number
---@param seconds number
---@param world? boolean
---@return Tween
function Tweens.MoveY(o, to, seconds, world) end

---@param o SceneObject
---@param to number
---@param seconds number
---@param world? boolean
---@return Tween
function Tweens.MoveZ(o, to, seconds, world) end

---Rotates an object by the given Euler angles in degrees, relative to its rotation at the start.
---@param o SceneObject
---@param euler Vec3
---@param seconds number
---@return Tween
function Tweens.Rotate(o, euler, seconds) end

---@param o SceneObject
---@param to Vec3
---@param seconds number
---@return Tween
function Tweens.Scale(o, to, seconds) end

---Stops all tweens of a target at their current values without calling their completion callbacks. Returns the number of stopped tweens.
---@param target any
---@return integer
function Tweens.Stop(target) end

---@param from number
---@param to number
---@param seconds number
---@param apply fun(obj: number)
---@param target? any
---@return Tween
function Tweens.Value(from, to, seconds, apply, target) end

---The typefaces: a regular one for labels, and an italic one for headings and important numbers.
---@enum Typeface
Typeface = {
  Label = 0,
  Number = 1,
}

---A sprite atlas for UI icons.
---@class UIAtlasSettings
---@overload fun(sheet: SpriteSet): UIAtlasSettings
UIAtlasSettings = {}

---@param name string
---@return Sprite?
function UIAtlasSettings:GetSprite(name) end

---A scrolling list that reuses its items. The first child is the template for all items. Entries are numbered from 1.
---@class UICircularScrollView: Component
---@overload fun(): UICircularScrollView
---@field onCellButtonClick (fun(arg1: SceneObject, arg2: integer))? Called with the clicked item or button, and the one-based index of the item.
---@field onCellClick (fun(arg1: SceneObject, arg2: integer))? Called with the clicked item or button, and the one-based index of the item.
---@field onDragEnd (fun())?
UICircularScrollView = {}

function UICircularScrollView:Clear() end

---Shows the given number of entries and scrolls to the start. The callback fills each item before it becomes visible.
---@param count integer
---@param callBack (fun(arg1: SceneObject, arg2: integer))?
function UICircularScrollView:Init(count, callBack) end

---Updates the contents of all visible items.
function UICircularScrollView:UpdateList() end

---Shows an expanding ring wherever the pointer is pressed.
---@class UIClickEffect: Component
---@overload fun(): UIClickEffect
UIClickEffect = {}

---Renders the particle effects of its child objects in the UI.
---@class UIParticle: Component
---@overload fun(): UIParticle
UIParticle = {}

function UIParticle:Play() end

function UIParticle:Stop() end

---Scales the particle effects on this object and its children from metres to UI units.
---@class UIParticleScale: Component
---@overload fun(): UIParticleScale
---@field UnitsPerMetre number
UIParticleScale = {}

---The root object of the UI. It holds the canvas and is the parent of all views.
---@class UIRoot: Component
---@overload fun(): UIRoot
---@field Instance UIRoot?
---@field Scaler Canvas
---@field Trans SceneObject
---@field UICameara Camera
---@field m_UICamera Camera
UIRoot = {}

---An image with slanted sides.
---@class UISkewImage: Component
---@overload fun(): UISkewImage
---@field Image Image
---@field SkewX number The horizontal offset of the top edge, as a fraction of the image height.
UISkewImage = {}

---Plays a sequence of sprites as an animation. The speed does not depend on the time scale.
---@class UISpriteAnimation: Component
---@overload fun(): UISpriteAnimation
---@field Fps number
---@field IsPlaying boolean
---@field Loop boolean
---@field Sprites Sprite[]
UISpriteAnimation = {}

---Plays the animation from the first frame.
function UISpriteAnimation:Play() end

function UISpriteAnimation:Stop() end

---Capabilities of a unit, such as moving or being targeted. Buffs and states can disable them.
---@enum UNIT_ABILITY_TYPE
UNIT_ABILITY_TYPE = {
  Move = 1,
  Attack = 2,
  ---Has no effect.
  Couch = 3,
  FloatUp = 4,
  BeGrab = 5,
  ---Has no effect.
  BeBreak = 6,
  BeHit = 7,
  ---Can be targeted by hits that deal damage.
  BeTargeted = 8,
  ---Has no effect.
  Block = 9,
  ---Is affected by gravity in the air.
  Gravity = 10,
  BePush = 11,
  ---Can be interrupted by hits from the front.
  BeFaceHurt = 12,
  ---Can be interrupted by hits from behind.
  BeBackHurt = 13,
  BeFall = 14,
  ChangeDirection = 15,
  ---Can be pulled by a vortex.
  BeAttract = 16,
  ---Can lose HP.
  BeDamage = 17,
  BeStun = 18,
  MAX = 19,
}

---Manages the keyboard focus and finds UI objects.
---@class Ui
---@field FocusedControl Control? The control that has the keyboard focus.
---@field IsTyping boolean Whether a text field has the keyboard focus.
Ui = {}

---Makes a view ignore clicks for the given time. By default, this is as long as after the view has appeared.
---@param view SceneObject
---@param seconds? number
function Ui.DelayInput(view, seconds) end

---Returns a description of the root and its active descendants, or of all canvases if the root is nil.
---@param root? SceneObject
---@return string
function Ui.Describe(root) end

---Returns the frontmost object that blocks pointer input at a screen position.
---@param screen Vec2
---@return SceneObject?
function Ui.HitTest(screen) end

---Returns whether the view that contains the given object has been visible long enough to accept input. A view is a direct child of the canvas.
---@param o SceneObject
---@return boolean
function Ui.IsReadyForInput(o) end

---A carousel that shows its children as an endless loop of slides. After a drag, it snaps to the nearest slide.
---@class Ui.ScrollRectLoop: Component
---@overload fun(): Ui.ScrollRectLoop
---@field OnSlideChange (fun(obj: integer))? Called when a different slide moves to the centre. Slide numbers start at 1.
---@field Spacing number Distance between two slides in UI units.
---@field Value number The index of the slide in the centre. During a transition, the value lies between two indices.
---@field Vertical boolean
---@field onValueChanged ValueSignal<number>
Ui.ScrollRectLoop = {}

function Ui.ScrollRectLoop:Clear() end

---The base class of components that draw or control a UI object.
---@class UiComponent: Component
---@field Box LayoutBox The layout box of the object.
UiComponent = {}

---Sets the opacity of its object and all children, and whether their controls accept input.
---@class UiGroup: UiComponent
---@overload fun(): UiGroup
---@field Alpha number
---@field Interactable boolean
UiGroup = {}

---A point or direction in 2D, in single precision.
---@class Vec2
---@overload fun(X: number, Y: number): Vec2
---@field Length number
---@field Normalized Vec2 This vector scaled to a length of 1, or the zero vector if it is too short to normalize.
---@field One Vec2
---@field X number
---@field Y number
---@field Zero Vec2
---@operator add(Vec2): Vec2
---@operator div(number): Vec2
---@operator mul(number): Vec2
---@operator sub(Vec2): Vec2
---@operator unm: Vec2
Vec2 = {}

---@param a Vec2
---@param b Vec2
---@return number
function Vec2.Distance(a, b) end

---@param a Vec2
---@param b Vec2
---@return number
function Vec2.Dot(a, b) end

---Interpolates from a to b by the fraction `t`. Values below 0 or above 1 extrapolate.
---@param a Vec2
---@param b Vec2
---@param t number
---@return Vec2
function Vec2.Lerp(a, b, t) end

---A 3D point or direction with single-precision coordinates. The x axis points right, the y axis up and the z axis forward.
---@class Vec3
---@overload fun(X: number, Y: number, Z: number): Vec3
---@field Forward Vec3
---@field Length number
---@field Normalized Vec3 The vector scaled to a length of 1, or the zero vector if it is too short to be normalised.
---@field One Vec3
---@field Right Vec3
---@field Up Vec3
---@field X number
---@field Y number
---@field Z number
---@field Zero Vec3
---@operator add(Vec3): Vec3
---@operator div(number): Vec3
---@operator mul(number): Vec3
---@operator sub(Vec3): Vec3
---@operator unm: Vec3
Vec3 = {}

---Returns the cross product. Cross(Right, Up) is Forward.
---@param a Vec3
---@param b Vec3
---@return Vec3
function Vec3.Cross(a, b) end

---@param a Vec3
---@param b Vec3
---@return number
function Vec3.Distance(a, b) end

---@param a Vec3
---@param b Vec3
---@return number
function Vec3.Dot(a, b) end

---Interpolates from a to b by the fraction `t`. Values below 0 or above 1 extrapolate.
---@param a Vec3
---@param b Vec3
---@param t number
---@return Vec3
function Vec3.Lerp(a, b, t) end

---Videos are not supported. `Play` raises `Ended` in the next frame, so that callers do not wait forever.
---@class VideoPlayer: Component
---@overload fun(): VideoPlayer
---@field Ended Signal
---@field Location string
---@field Loop boolean
---@field Volume number
VideoPlayer = {}

function VideoPlayer:Play() end

function VideoPlayer:Stop() end

---A condition that a coroutine waits for before it continues.
---@class Wait
---@field EndOfFrame Wait Waits until the current frame has been drawn. If it has already been drawn, waits until the next one has been drawn.
---@field NextFrame Wait Waits until the next frame.
---@field NextFrameIfOverBudget Wait Waits until the next frame if the time budget of the current frame is used up. Use this to split a long task over several frames.
Wait = {}

---Sends the request if it has not been sent yet, and waits for the response.
---With (request): Waits until an asset is loaded.
---With (steps): Runs a nested coroutine to completion before the current one continues.
---With (task): Waits until another coroutine has finished, failed or been stopped.
---With (task): Waits until a task on another thread has completed, even if it failed.
---@overload fun(request: any): Wait
---@overload fun(steps: any): Wait
---@overload fun(task: Coroutine): Wait
---@overload fun(task: any): Wait
---@param call HttpRequest
---@return Wait
function Wait.For(call) end

---Waits for the given number of seconds in real time.
---@param seconds number
---@return Wait
function Wait.RealSeconds(seconds) end

---Waits for the given number of seconds in game time, which depends on `TimeScale`.
---@param seconds number
---@return Wait
function Wait.Seconds(seconds) end

---Waits until the condition is true, but at least until the next frame.
---@param condition fun(): boolean
---@return Wait
function Wait.Until(condition) end

---Provides access to the current scene and its objects, and loads other scenes.
---@class World
---@field Environment SceneEnvironment The sky, fog and lighting of the current scene.
---@field MainCamera Camera? The first enabled camera whose object has the tag "MainCamera".
---@field Roots List<SceneObject>
---@field SceneName string The name of the current scene, or an empty string before the first scene.
World = {}

---Finds an active object by its full path, such as "UI/UIRoot".
---@param path string
---@return SceneObject?
function World.Find(path) end

---Returns the first active object with the given tag.
---@param tag string
---@return SceneObject?
function World.FindByTag(tag) end

---@generic T
---@param type T
---@return T?
function World.FindComponent(type) end

---Replaces the current scene in the next frame. Root objects with `KeepOnSceneChange` are kept.
---@param scene string
function World.Load(scene) end

---Loads a scene in the next frame. The scene change waits until `AllowSceneActivation` is true.
---@param scene string
---@return SceneLoadRequest
function World.LoadAsync(scene) end

---@param value (fun(arg1: string, arg2: string))?
function World.add_SceneChanged(value) end

---@param value (fun(arg1: string, arg2: string))?
function World.remove_SceneChanged(value) end

---The functions that the program calls in scripts. Scripts register a table with these functions as `CsharpBridge`. Missing functions are not called.
---@class CsharpBridge
---@field BackToLogin? fun() Tells the UI to return to the login screen.
---@field BattleEndTransitions? fun() Removes the black screen.
---@field BattleEquipEffEnabled? fun(): boolean Returns whether equipment effects are shown.
---@field BattleFashionEffEnabled? fun(): boolean Returns whether costume effects are shown.
---@field BattleFeedbackSuccess? fun() Notifies the UI that the server has received the player's feedback about the battle.
---@field BattleFogViewSetHide? fun() Hides the fog view.
---@field BattleStartTransitions? fun(duration: number, endAlpha: integer) Opens the fade view and fades the screen to black (`endAlpha` 1) or back to the game (`endAlpha` 0). The duration is in seconds.
---@field BattleTcpReconnectError? fun(errCode: integer) Notifies the UI that the server has refused to reconnect the player to the battle.
---@field BattleTcpReconnectTimeout? fun(lostMs: integer) Notifies the UI that the battle server has not responded for `lostMs` ms. The scripts can call BattleManager.ReconnectBattleTcp to try again.
---@field BattleTransitions? fun(duration: number, endAlpha: integer) Like `BattleStartTransitions`, but does nothing if the fade view is closed.
---@field BattleViewPhaseActionShow? fun(isShow: boolean) Shows or hides the battle view, for example while the level plays a cutscene.
---@field BattleViewResetHp? fun() Refreshes the HP bars of all players.
---@field BattleViewResetSkill? fun(slot1Id: integer, slot2Id: integer, slot3Id: integer, slot4Id: integer, soltAttackSkillId: integer, soltDodgeSkillId: integer) Unused.
---@field BattleViewResetSkills? fun(json: string?) Updates the skill buttons. `json` is a serialized `SkillPageStruct`, which contains the skill of each button.
---@field BattleViewShowForwordTip? fun(value: boolean) Shows the direction to the next room: left if `value` is true, otherwise right.
---@field BattleViewShowMonsterClearTip? fun() Notifies the UI that the room has been cleared.
---@field BattleViewShowSlot? fun(slotId: integer) Shows the button of a skill slot. Levels use this to unlock skills one by one.
---@field BattleViewSkillCD? fun(comboId: integer, cdTime: integer) Starts the cooldown of a slot. `comboId` is the slot id, and `cdTime` is the duration in ms.
---@field BattleViewSkillCDFinish? fun(comboId: integer) Notifies the UI that the cooldown of a slot has ended.
---@field BattleViewSkillCDUpdate? fun(comboId: integer, cdTime: integer, curCdTime: integer) Updates the remaining cooldown shown for a slot. `cdTime` is the full duration and `curCdTime` the remaining time, both in ms.
---@field BattleViewSkillForbidTime? fun(slotId: integer, timeMs: integer) Disables a slot for `timeMs` ms.
---@field BattleViewStartTick? fun() Notifies the UI that the battle has started.
---@field BattleViewUpdateComboPhase? fun(slotId: integer, phase: integer, time: integer) Updates the combo progress shown for a slot. `time` is the length of the combo window in ms, or 0 while the window is closed.
---@field BattleViewUpdateItem? fun(configId: integer, count: integer, cdTime: integer) Updates the item button: the item, its count, and the cooldown in ms.
---@field BattleViewUpdateSkillGroupPhase? fun(slotId: integer, skillId: integer, time: integer) Tells the UI which skill a slot casts next. If `time` is not 0, the skill is only available for `time` ms.
---@field BattleViewUpdateSkillJoystick? fun(slotId: integer, minAngle: integer, maxAngle: integer, joyType: integer, canDrag: boolean) Tells the UI how the skill in a slot is aimed. Angles are in degrees.
---@field BubbletShowSlot? fun(slotId: integer) Highlights a slot, for example in a tutorial.
---@field CheckAutoFightKey? fun() Called when a fight starts. Makes the UI apply the player's auto-battle setting to the hero.
---@field CheckBattle_C2S? fun(msg: integer) Notifies the UI that a message was sent to the game server. `msg` is the message id.
---@field CheckBattle_S2C? fun(msg: integer) Notifies the UI that a message has arrived from the game server. `msg` is the message id.
---@field ClickStartExplore? fun() Unused.
---@field CollectAllGC? fun() Requests a garbage collection in Lua.
---@field DestroyView? fun(viewName: string?) Closes a view.
---@field DoFinishBattle? fun() Notifies the UI that the result of the battle is available.
---@field EndBattleViewTicking? fun() Notifies the UI that the battle has been won or lost.
---@field EnterBattleScene? fun(levelConfigId: integer, sceneConfigId: integer) Notifies the UI that the players have entered a room.
---@field EnterGameBattle? fun() Notifies the UI that a battle has started loading.
---@field EnterGameCity? fun() Notifies the UI that the player has stopped watching a battle.
---@field EnterGameHangup? fun() Unused.
---@field EnterGameJump? fun() Notifies the UI that the battle editor is about to replay a recorded battle.
---@field GameBattleBackCity? fun() Unused.
---@field GameEquipChangeWeaponComponentPos? fun(componentIndex: integer, posX: number, posY: number, posZ: number) Unused.
---@field GetConfigVersion? fun(): string Returns the version of the configuration tables, or an empty string if the version is unknown.
---@field GetLanguage? fun(key: string): string? Returns the text for a localization key, or nil if the key is unknown.
---@field GetOtherSupport? fun(percent: number) Shows the current state of the vote for a buff. `percent` ranges from -1 (blue has won) to 1 (red has won).
---@field GetRoleId? fun(): int64|integer Returns the role id of the player.
---@field GetRoleServerId? fun(): integer Returns the id of the server that the player's character belongs to.
---@field GetTodaySChampion? fun(): integer Returns the config id of the final boss in a Dragon Conference battle.
---@field GiveUpBattle? fun() Tells the UI to leave the battle. Also called when a tutorial or replay is over.
---@field GuideCombo? fun(step: integer) Shows a step of the combo tutorial, or hides the tutorial if `step` is 0.
---@field GuideMove? fun(isShow: boolean) Shows or hides the movement tutorial.
---@field HideClickRemoveBearUI? fun() Forwards a call from a battle script to the UI. The UI of the sample game ignores it.
---@field HideDialogView? fun(dialogId: integer) Notifies the UI that a dialogue has ended for all players.
---@field HideExploreTip? fun() Unused.
---@field HideInteractionKeyTip? fun() Notifies the UI that the hero is no longer in range of an interactive object.
---@field HideManualFightBtn? fun() Unused.
---@field HideNeedBallColor? fun(uid: string?) Forwards a call from a battle script to the UI. The UI of the sample game ignores it.
---@field HidePvpWait? fun() Hides the countdown before a fight.
---@field HideRssItemAndInspireItem? fun() Notifies the UI that the boss warning has ended.
---@field HideSoftCount? fun() Hides the counter that `SetSoftSkillCount` shows.
---@field HideSupportBuff? fun() Hides the result of the vote.
---@field HideView? fun(viewName: string?) Hides a view.
---@field HighPostEnabled? fun(): boolean Returns whether high-quality post-processing is enabled.
---@field IsGameState? fun(state: string?): boolean Unused.
---@field IsSuccClickRemoveBear? fun(isSucc: boolean) Forwards a call from a battle script to the UI. The UI of the sample game ignores it.
---@field IsViewShow? fun(viewName: string?): boolean Returns whether a view is shown.
---@field LuaGc? fun() Requests a garbage collection in Lua before the configuration tables of a battle are loaded.
---@field OnReceiveAdvertisingId? fun(oaidStr: string) Passes the platform's advertising id to the scripts. Script errors propagate to the caller.
---@field ParsePandoraConfig? fun(id: integer): integer[]? Returns the parsed configuration of a battle script. Only used by debug code.
---@field PauseBattleViewTicking? fun(isPause: boolean) Notifies the UI that the fight has been paused for a dialogue, or resumed after it.
---@field PickUpItem? fun(type: integer, configId: integer, num: integer) Notifies the UI that the player has picked up an item.
---@field PostProcessEnabled? fun(): boolean Returns whether post-processing is enabled.
---@field PracticeOver? fun(isReportDue: boolean) Notifies the UI that a training session has been completed. `isReportDue` is true if the UI should show the statistics.
---@field Pvp3RoundResult? fun(result: integer) Reports the winner of a round between two teams: 1 for red, 2 for blue, 0 for a draw.
---@field ReceiveKeycodeEvent? fun(cmd: InputCmd, status: InputStatus) Notifies the UI that the Escape key was pressed, held or released. `cmd` is the input command that is assigned to the key.
---@field ReceiveSDKCallback? fun(eventID: integer, eventValue: integer, eventDesc: string) Unused. Forwards an event from the store SDK to the scripts. Script errors propagate to the caller.
---@field ReceiveTolvoTalkCallback? fun(eventType: integer, errorCode: integer, channelId: string, param: string) Forwards an event from the voice chat to the scripts. Script errors propagate to the caller.
---@field RefreshTrajectoryChange? fun(num: integer) Tells the UI how many of the hero's next projectiles will be modified. A negative number means no limit.
---@field ResetPvpUIData? fun() Resets the views at the start of a PvP round.
---@field ResetZZJS? fun() Notifies the UI that an unlearned skill cannot be assigned to the basic attack button.
---@field SceneEffectEnabled? fun(): boolean Returns whether scene effects are shown.
---@field SceneFogEnabled? fun(): boolean Returns whether scene fog is shown.
---@field SelfBeHit? fun(num: int64) Reports how many hits the player has taken in this battle.
---@field SelfReborn? fun(num: int64) Reports how many times the player was revived in this battle.
---@field SendGuideEvent? fun(eventName: string?, param: string?) Passes an event and its parameter to the tutorial.
---@field SendLogicEventWithArgs? fun(eventType: string, ...: any) Dispatches an event to all views.
---@field SendToOpenViewWithArgs? fun(eventType: string, viewName: string, ...: any) Dispatches an event to a view. The scripts open the view if necessary.
---@field SetAutoShengYuan? fun(isAuto: boolean) Sets whether the next dungeon run starts automatically after this battle.
---@field SetBattleViewProtectSign? fun(entityId: integer, type: integer, isShow: boolean, num: number) Shows or hides the marker on a hero's HP bar that indicates when combo protection starts. `num` is the position of the marker as a fraction of max HP. `type` is the state of the hero during the combo: 0 = airborne, 1 = lying on the ground, 2 = standing.
---@field SetCustomDownTime? fun(isShow: boolean, time: integer) Shows or hides a countdown that is controlled by a battle script. `time` is the remaining time in ms.
---@field SetEntityBuffSysMechDisable? fun(entityId: integer, hash: integer, isDisable: boolean, disableTip: string?) Enables or disables an icon that was created by SetHeroBuffSysMech. `disableTip` is the tooltip of the disabled icon.
---@field SetGreedChestBox? fun(entityId: integer) Notifies the UI that the reward chest has appeared in an endless level.
---@field SetHeroBuffSysMech? fun(entityId: integer, hash: integer, icon: string?, tip: string?) Shows an icon with a tooltip next to a hero's HP bar. `hash` identifies the icon.
---@field SetKillMonsterNum? fun(num: integer, count: integer) Updates the kill counter in the UI: the number of monsters killed, and the number required.
---@field SetLoadFinished? fun() Notifies the UI that the battle has finished loading.
---@field SetLoadProgress? fun(progress: integer) Reports the loading progress of this client, from 0 to 100.
---@field SetManualBreakTip? fun(slotId: integer, isShow: boolean) Shows or hides the "press again to interrupt" hint on a skill button.
---@field SetRecordPlayers? fun(...: any) Passes the names of all players in a replay to the UI when a script calls BattleHelper.GetRecordHeader.
---@field SetRoomDownTime? fun(isShow: boolean, time: integer) Shows the room timer with the given remaining time in ms, or hides it.
---@field SetSlotVisible? fun(slotId: integer, isVisible: boolean, duration: integer) Shows or hides a skill button for `duration` ms, or permanently if `duration` is -1.
---@field SetSoftSkillImg? fun(img: string?) Sets the icon for soft cancels.
---@field SetViewInteractable? fun(viewName: string?, interactable: boolean) Enables or disables the input of a view.
---@field ShowBossTip1? fun(content: string?) Shows a tip about a boss. `content` is a localization key.
---@field ShowClickRemoveBearUI? fun(totaleTime: integer) Forwards a call from a battle script to the UI. The UI of the sample game ignores it.
---@field ShowComMsgView? fun(title: string?, content: string?, okCallback: (fun())?, cancelCallback: (fun())?) Unused.
---@field ShowCountDownRaid? fun(countTime: integer) Shows a countdown. The time is in seconds.
---@field ShowCountTimeWoodenMan? fun(uid: string?, totalTime: integer, isShow: boolean) Forwards a call from a battle script to the UI. The UI of the sample game ignores it.
---@field ShowDialogView? fun(dialogId: integer) Starts a dialogue.
---@field ShowDownSilentTips? fun(size: integer) Asks the player whether to download the patch over a mobile network. The size is in KiB. Currently unused.
---@field ShowDropEquip? fun(id: integer, name: string?) Notifies the UI that a player has found equipment.
---@field ShowErrorPop? fun(content: string?) Shows why a battle cannot start or continue. `content` is the localization key of the message.
---@field ShowFastTip? fun(isShow: boolean) Unused.
---@field ShowGuideTip? fun(isShow: boolean, tipId: integer) Shows or hides a tip of the tutorial.
---@field ShowHeroBuffSysMech? fun(entityId: integer, hash: integer, isShow: boolean) Shows or hides an icon that was created by SetHeroBuffSysMech.
---@field ShowInteractionKeyTip? fun(t: SceneObject?, opType: integer) Notifies the UI that the hero is in range of an interactive object.
---@field ShowMonsterDescTip? fun(type: integer, desc: string?, time: integer) Shows a tip about a monster that has just spawned. `time` is the display time in ms.
---@field ShowNeedBallColor? fun(uid: string?, totalTime: integer, idx: integer) Forwards a call from a battle script to the UI. The UI of the sample game ignores it.
---@field ShowNeedBallColorEffect? fun(uid: string?, finish: boolean, time: integer) Forwards a call from a battle script to the UI. The UI of the sample game ignores it.
---@field ShowNormalTip? fun(text: string?) Shows the given text.
---@field ShowPromotionViewWithData? fun(listMonsterId: string?) Shows all bosses at the start of a boss rush. `listMonsterId` is a JSON array with the uid and config id of each boss.
---@field ShowPvpWait? fun(time: integer) Shows the countdown before a fight. The time is in ms.
---@field ShowShenYuanAgainSelect? fun(isShow: boolean, second: integer) Starts the countdown to the next dungeon run, or cancels it if `isShow` is false.
---@field ShowShenYuanAgainTip? fun(isShow: boolean, roleName: string?) Shows or hides a hint that the given player is waiting at the portal to the next dungeon run.
---@field ShowSkillActiveEff? fun(slotId: integer, isShow: boolean) Enables or disables the highlight of a skill button.
---@field ShowSoftCount? fun(count: integer) Tells the UI how many soft cancels are left. With a soft cancel, the player interrupts a skill by casting another one.
---@field ShowSupportBuff? fun(buffId: integer, time: integer, camp: integer) Announces a vote on which team receives a buff. The vote starts in `time` ms. `camp` is the local player's team.
---@field ShowTimeSpaceGateUI? fun(totaleTime: integer) Unused.
---@field ShowView? fun(viewName: string?) Shows a view.
---@field SkillActionUIAlphe? fun(listPos: System.IntList, alphe: number) Sets the opacity (0 to 1) of parts of the battle UI. `listPos` selects the parts: 1 for the hero's status, 2 for the joystick, 3 for the skill buttons.
---@field SnatchBuffResult? fun(result: integer, buffId: integer, time: integer, bSelfInBattle: boolean) Reports the result of a vote in which the players who are not fighting choose the team that receives a buff. `result` is 1 for red, 2 for blue and 0 for neither. `time` is the duration of the buff in ms. `bSelfInBattle` is true if the local player is fighting.
---@field StartSupportBuff? fun(time: integer) Notifies the UI that the vote on which team receives a buff has started. The vote lasts `time` ms.
---@field TeamAllDeadCountdown? fun(seconds: integer) Shows the countdown after a party wipe, or hides it if `seconds` is 0.
---@field UpdateClickRemoveBearUI? fun(progress: integer, totale: integer) Forwards a call from a battle script to the UI. The UI of the sample game ignores it.
---@field UpdateFigherLoadingProgress? fun(roleId: string, progress: integer) Reports the loading progress of a player, from 0 to 100.
---@field UpdateHangupViewAutoFight? fun() Unused.
---@field UpdateMonsterTotalHurt? fun(hurt: string, msHurt: string) Reports the total damage and the damage per second in a training battle.
---@field UpdatePassPhase? fun(passPhase: integer) Reports how many spawn points in the current room have finished their waves.
---@field UpdateSkillFreeingSkillJoyCanUse? fun(soltId: integer, canUse: boolean, joyType: integer) Tells the UI whether the skill in a slot can be aimed while it is being cast.
---@field UpdateSlotSkillStatus? fun(slotIds: System.IntList, statusList: System.BoolList) Tells the UI which of the given skill buttons are enabled.
---@field UpdateTavrenEnergy? fun(roleId: int64, currLine: integer, maxLine: integer, bean: integer) Reports the energy of a player's team in tavern mode. `bean` is the number of full energy bars. `currLine` and `maxLine` are the current and maximum energy of the bar that is being filled.
---@field UpdateTavrenSkillStatus? fun(slotIds: System.IntList, statusList: System.BoolList) Tells the UI which special skills can currently be cast in tavern mode.
---@field UpdateTimeSpaceGateUI? fun(uid: string?, progress: integer, totaleTime: integer) Forwards a call from a battle script to the UI. The UI of the sample game ignores it.
---@field UpdateTimeUICountdown? fun(uid: string?, isShow: boolean, progress: integer, totaleTime: integer, info: string?, idx: integer) Forwards a call from a battle script to the UI. The UI of the sample game ignores it.
---@field UpdateWatchNum? fun(watchNum: integer) Reports the number of spectators.
---@field UpdateWoodenMan? fun(uid: string?, num: integer) Forwards a call from a battle script to the UI. The UI of the sample game ignores it.
---@field WatchBattleTcpReconnectTimeout? fun(lostMs: integer) Notifies the UI that the server of a spectated battle has not responded for `lostMs` ms.
---@field WriteDefaultEditorSkills? fun() Saves the default skills of each hero in the battle editor that has no saved skills.

---The events that are dispatched to all views. Each value is the name of the function that handles the event in a view.
---@alias ViewEvent
---| "PauseBattle" # Raised when the battle is paused. No arguments.
---| "ResumeBattle" # Raised when the battle resumes after a pause. No arguments.
---| "FinishBattleBlackScreen" # Raised when the transition into the battle or into a boss room ends. One argument: true at the start of the battle, false in later rooms.
---| "BeginBattleSceneTransfer" # Raised when the players leave a room for the next one. No arguments.
---| "FinishBattleSceneTransfer" # Raised during the transition to the next room, usually before the players have entered it. No arguments.
---| "BossCome" # Raised when a boss appears. No arguments.
---| "Battle_HpChange" # Raised when the HP or the shields of a hero have changed. 4 arguments: role, HP, max HP, shields.
---| "Battle_HeroDead" # Raised when a hero dies, except in PvP battles. One argument: role.
---| "Battle_HeroRebirth" # Raised when a hero is revived. One argument: role.
---| "Battle_HeroLeave" # Raised when a player has left the battle, except in PvP battles. 2 arguments: role, player name or nil.
---| "Battle_HeroBanBuff" # Raised when a hero is poisoned. One argument: role.
---| "Battle_ResetHpColor" # Raised when a hero is no longer poisoned. One argument: role.
---| "Battle_HeroAddBuff" # Raised when the local player's hero, or any hero in a PvP battle, receives a buff that has an icon. 3 arguments: role, buff, skill.
---| "Battle_HeroRemoveBuff" # Raised when the local player's hero, or any hero in a PvP battle, loses a buff that has an icon. 3 arguments: role, buff, skill.
---| "Battle_HeroBuffIconPlay" # Raised when a buff of the local player's hero, or of any hero in a PvP battle, is about to end. 3 arguments: role, buff, skill.
---| "Battle_HeroBuffIconStop" # Raised when a buff's total duration is extended beyond 2750 ms, so that its icon stops blinking. 3 arguments: role, buff, skill.
---| "Battle_UpdateAngry" # Raised when a hero's rage changes. 2 arguments: role, rage as a fraction of the maximum.
---| "Battle_StartAngry" # Raised when a hero enters rage mode. 2 arguments: role, rage as a fraction of the maximum.
---| "Battle_EndAngry" # Raised when a hero leaves rage mode. 2 arguments: role, rage as a fraction of the maximum.
---| "Battle_UpdatePandora30211" # Raised by a battle script. The UI of the sample game ignores this event. 3 arguments: max count, cooldown in ms, unit.
---| "Battle_UpdatePandora30213" # Raised by a battle script. The UI of the sample game ignores this event. One argument: lifetime in ms.
---| "UpdateJoystickMovePos" # Raised when the local player's hero has stood up after a knockdown. Standing up cancels the hero's movement, so the UI must send the joystick direction again. No arguments.
---| "BattleFpsLow" # Raised when the frame rate is low. No arguments.
---| "ShowBattleSysMechTip" # Raised when the player opens the description of a boss mechanic. 2 arguments: position in the scene or nil, text.
---| "HideBattleSysMechTip" # Raised when the player closes the description of a boss mechanic. No arguments.
---| "ShowRevivePopView" # Raised when the player's hero has died and can be revived. One argument: whether the battle has only one player.
---| "ShowConfirmNextStepsView" # Raised when the players must choose whether to continue or leave. One argument: an empty string.

-- Scripts have no tables for these enumerations and must use the numbers.

---@alias BATTLEITEM_MAINTYPE
---| 6 # Medicine
---| 12 # RebornCoin
---| 13 # Rss

---@alias BATTLE_FINISHTYPE
---| 1 # Win
---| 2 # Failure
---| 3 # GiveUp
---| 4 # Tie

---@alias BATTLE_LEVEL_TYPE
---| 1 # Mainline
---| 4 # Guide
---| 12 # SpaceTimeVortex
---| 13 # GuildDayFB
---| 19 # Sumeru
---| 21 # RankMatch
---| 23 # SelfTrain
---| 25 # Qualifying3V3
---| 27 # Steam
---| 29 # DragonConference
---| 30 # TavrenPvp
---| 33 # Cindral
---| 43 # TowerClimbing
---| 44 # TowerClimbing_70
---| 48 # DarkFieldMaze
---| 55 # KingTowerClimbing
---| 63 # LzYiJie
---| 64 # LzUpdate
---| 71 # INSTANCE_71
---| 72 # INSTANCE_72
---| 74 # INSTANCE_74
---| 75 # INSTANCE_75
---| 76 # INSTANCE_76
---| 78 # INSTANCE_78
---| 85 # INSTANCE_85
---| 88 # INSTANCE_88
---| 89 # INSTANCE_89
---| 95 # INSTANCE_95

---@alias BATTLE_TYPE
---| 0 # None
---| 1 # PVE
---| 2 # PVP
---| 3 # Train
---| 4 # Endless
---| 100 # Editor

---@alias BattleExpressionType
---| 0 # None
---| 1 # BodyShake

---@alias BattleUnitSortType
---| 0 # None
---| 1 # PlaneDistanceNearToFar
---| 2 # PlaneDistanceFarToNear
---| 3 # DistanceNearToFar
---| 4 # DistanceFarToNear
---| 5 # HpLowToHigh
---| 6 # HpHighToLow

---@alias DROP_TYPE
---| 0 # NONE
---| 1 # OBJECT_TYPE_NORMAL
---| 2 # OBJECT_TYPE_EQUIP
---| 3 # OBJECT_TYPE_COIN
---| 4 # OBJECT_TYPE_FASHION
---| 5 # OBJECT_TYPE_CHANGE_CARD
---| 8 # OBJECT_TYPE_BADGE
---| 10 # OBJECT_TYPE_DROP_POOL
---| 11 # OBJECT_TYPE_ITEM_MAX

---@alias ENTITY_TYPE
---| 0 # Hero
---| 1 # Monster
---| 2 # Region
---| 3 # Trajectory
---| 4 # Drop
---| 5 # NPC
---| 6 # TreasureBox
---| 7 # Destructible
---| 8 # Adsorb
---| 9 # Pet

---@alias EquipType
---| 0 # Head
---| 1 # Shoulder
---| 2 # Coat
---| 3 # Trousers
---| 4 # Shoe
---| 5 # Weapon
---| 6 # Wing
---| 7 # Necklace
---| 8 # Bracelet
---| 9 # Secret
---| 10 # Stone
---| 11 # Pyx

---@alias LayerSceneTag
---| 0 # Layer0
---| 1 # Layer1
---| 2 # Layer2
---| 3 # Max

---@alias LeagueWeekAttrDisType
---| 0 # None
---| 1 # Fashion
---| 2 # Pet
---| 3 # Fumo
---| 4 # BaoZhu
---| 5 # QiangHuaYiHua
---| 6 # NoRune
---| 7 # HeartSource

---@alias LevelSceneRegionConfigType
---| 1 # Buff
---| 2 # BattlePortal
---| 3 # TownPortal
---| 4 # Trap
---| 5 # Halo
---| 6 # NextStagePortal
---| 7 # BackToTownPortal
---| 8 # GoToDungeonProtal
---| 9 # GoToInvadeProtal
---| 10 # RegionTrigger
---| 11 # HangupPortal
---| 12 # Shenyuanzhu
---| 13 # ShenYuanFastPortal

---@alias ObstacleAvoidanceDirection
---| 0 # Beside
---| 1 # Below

---@alias RecordPlayType
---| 0 # ClientRecord
---| 1 # VerifyServerRecord
---| 2 # FeedbackRecord
---| 3 # BattleRecord

---@alias SUMERU_MONSTERGROUP_TYPE
---| -1 # None
---| 0 # Normal
---| 1 # Elite
---| 2 # Boss
---| 3 # Monster
---| 4 # Env
---| 5 # Difficulty

---@alias Sex
---| 0 # Man
---| 1 # Woman

---@alias StatusWarnHudType
---| 0 # Time
---| 1 # Custom

---@alias TRAJECTORY_POS_TYPE
---| 0 # FaceDistancePos
---| 1 # FaceNearestTargetPos
---| 2 # FaceFarestTargetPos
---| 3 # FaceRandomTargetPos
---| 4 # FaceMaxHpTargetPos
---| 5 # FaceMinHpTargetPos
---| 6 # NearestTargetPos
---| 7 # FarestTargetPos
---| 8 # RandomTargetPos
---| 9 # MaxHpTargetPos
---| 10 # MinHpTargetPos
