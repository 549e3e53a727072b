---@meta
-- What scripts can reach, for the completion and the checks of an editor. It is made of the code and its comments: do not edit it.
-- dotnet run --project src/ScriptReference docs/scripting.lua

---A whole number of 64 bits. It computes and compares like a number; as a key it needs `tostring`, before `math.floor` `tonumber`.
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

---A list of the game itself, which counts from 0.
---@class List<T>
---@field Count integer
---@field [integer] T
---@field Add fun(self, item: T)
---@field Clear fun(self)
---@field Contains fun(self, item: T): boolean
---@field Remove fun(self, item: T): boolean
---@field RemoveAt fun(self, index: integer)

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
  Fall = 22,
  JoystickSkill = 23,
}

---@enum ATTR_OVERLAY_TYPE
ATTR_OVERLAY_TYPE = {
  ---An amount, or points of a rate.
  FixNumAdd = 0,
  ---A share of the sum.
  RateAdd = 1,
  ---Has no effect.
  RateMultiply = 2,
  ---An amount after the shares.
  ExtraFixNumAdd = 3,
  ---The same as FixNumAdd while a hero is in its rage.
  AngryFixNumAdd = 4,
  ---RateAdd in the rage.
  AngryRateAdd = 5,
  ---ExtraFixNumAdd in the rage.
  AngryExtraFixNumAdd = 6,
}

---A keyframed movement. Battles depend on its length and on whether it loops, so both are read with and without a window.
---@class AnimationClip: Asset
---@field IsLooping boolean
---@field Length number Seconds.
---@field LengthMs integer
---@field Markers List<AnimationMarker> In order of time.
AnimationClip = {}

---A state's own clip and the one that plays in its place, if any.
---@class AnimationClipOverride
---@overload fun(Original: AnimationClip, Override: AnimationClip?): AnimationClipOverride
---@field Original AnimationClip
---@field Override AnimationClip?
AnimationClipOverride = {}

---The clips that stand in for the placeholders of a model's animation states.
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

---A name at a moment of a clip, for footsteps and the like.
---@class AnimationMarker
---@overload fun(TimeMs: integer, Name: string): AnimationMarker
---@field Name string
---@field TimeMs integer
AnimationMarker = {}

---Plays one clip on its object and the objects below: cameras, interface, scenery, cut scenes. On a model it moves the joints.
---@class AnimationPlayer: Component
---@overload fun(): AnimationPlayer
---@field Clip AnimationClip? Setting it stops what plays.
---@field Ended Signal The clip has come to its end; looping ones tell it each time round.
---@field IsPlaying boolean
---@field Length number Seconds of the clip; 0 without one.
---@field MarkerReached any The clip has passed one of its marks.
---@field PlayOnStart boolean
---@field PlayingName string The name of the playing clip; empty when none plays.
---@field Speed number
---@field Time number Seconds that the clip has played.
AnimationPlayer = {}

---@param source Component
function AnimationPlayer:CopyFrom(source) end

---From the beginning.
function AnimationPlayer:Play() end

---Puts everything where the clip has it at a moment.
---@param time number
function AnimationPlayer:Sample(time) end

---Everything stays as it is.
function AnimationPlayer:Stop() end

---What a model can do: the names of its states, each with a placeholder clip of that name, and numbers with names.
---@class AnimationStateSet: Asset
---@field Count integer
---@field [any] AnimationClip?
---@field States List<string>
AnimationStateSet = {}

---A set with the same states, in which clips can be replaced.
---@return AnimationStateSetOverride
function AnimationStateSet:CreateOverride() end

---A state set that lies over another one and replaces clips of it.
---@class AnimationStateSetOverride: AnimationStateSet
---@field Base AnimationStateSet
---@field [any] AnimationClip?
AnimationStateSetOverride = {}

---Replaces the clips of the given placeholders; a pair without replacement takes it back.
---@param pairs AnimationClipOverride[]
function AnimationStateSetOverride:Apply(pairs) end

---Forgets all replacements: its animators go on with the clips below.
function AnimationStateSetOverride:Destroy() end

---One pair for each state, in their order.
---@param into AnimationClipOverride[]
function AnimationStateSetOverride:GetOverrides(into) end

---Plays the states of a model. It only keeps the time; poses are computed when somebody looks.
---@class Animator: Component
---@overload fun(): Animator
---@field Culling AnimatorCulling
---@field [any] number
---@field Speed number
---@field State string
---@field StateTime number Seconds that the state's clip has played.
---@field States AnimationStateSet? Setting it goes on in the same state, if the new set has it, and otherwise with its first one.
Animator = {}

---@param source Component
function Animator:CopyFrom(source) end

---Starts a state from its beginning and blends into it over seconds of scaled time.
---@param state string
---@param seconds number
function Animator:CrossFade(state, seconds) end

---What an animator leaves out while nobody sees its model.
---@enum AnimatorCulling
AnimatorCulling = {
  None = 0,
  Pose = 1,
  ---Unseen, not even its clock runs.
  All = 2,
}

---The program, its folders and the machine that it runs on.
---@class Application
---@field DataPath string The content package: a folder, or an archive.
---@field HomeFolder string The folder for what the program stores, with "/" as separator and none at the end. It may not exist yet.
---@field IsFocused boolean The window has the keyboard.
---@field IsPaused boolean The window is out of sight.
---@field IsQuitting boolean The program ends after this frame.
---@field NetworkType NetworkType
---@field PackagedRoot string The location of the packaged files.
---@field Platform Platform
---@field SystemInfo SystemInfo
---@field Version string The version of the program, such as "1.2.0".
Application = {}

---Shows a web page in the browser of the system. Only http and https addresses are opened.
---@param address string
function Application.OpenUrl(address) end

---Ends the program after this frame. Of several codes the first failure counts.
---@param code? integer
function Application.Quit(code) end

---Sets `HomeFolder` and `DataPath`; nil leaves one at its usual place.
---@param home string?
---@param data? string
function Application.Start(home, data) end

---Something loaded from a file. It is shared by all who ask for it and does not change.
---@class Asset
---@field IsLoaded boolean False once it is unloaded.
---@field Name string The last part of the path.
---@field Path string The path that it was asked for by.
Asset = {}

---Frees it; whoever asks for the path again gets a new one.
function Asset:Unload() end

---Finds the bundle of a resource, loads it after all that it needs, and takes the asset out of it.
---@class AssetBundleManager
---@overload fun(): AssetBundleManager
---@field Instance AssetBundleManager
---@field IsInitSuccess boolean
---@field IsReleasePackage boolean The package is that of a release, with its content in bundles. That of a checkout has all of it built in.
---@field ManifestFileName string The manifest's file in either root.
AssetBundleManager = {}

---Closes everything together with its assets. The next use starts anew.
function AssetBundleManager:Dispose() end

---Downloads a file while the caller waits.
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

---The first open bundle of a name, whoever opened it.
---@param name string
---@return AssetPack?
function AssetBundleManager:GetLoadedAssetBundle(name) end

---@param name string
---@param path string
---@return string
function AssetBundleManager:GetResLoadName(name, path) end

---Reads the manifest and the table of resources, once.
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

---Closes all bundles but the persistent ones. What was taken from them lives on.
function AssetBundleManager:UnloadAll() end

---An archive of assets that is opened and closed as a whole. Its file "pack.json" lists what it stores under which names.
---@class AssetPack
---@field AssetNames List<string> The names of what it stores.
---@field IsLoaded boolean
---@field Name string
AssetPack = {}

---@generic T
---@param storedName string
---@param kind T
---@return Asset?
function AssetPack:Get(storedName, kind) end

---Closes it. What was taken from it lives on, or goes with it.
---@param withAssets boolean
function AssetPack:Unload(withAssets) end

---The player's ears in the world. Those that were switched on last count.
---@class AudioListener: Component
---@overload fun(): AudioListener
AudioListener = {}

---Plays music, sounds of the interface, voice lines and sounds at places of the scene, and carries the player's ears.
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

---Lets the ears follow an object.
---@param trans SceneObject?
function AudioManager:AddListener(trans) end

function AudioManager:ClearMusic() end

---@return AudioListener
function AudioManager:CreateListener() end

---The first call loads the mixer. Volumes set before that are lost; mutes are kept.
---@param subPath string
---@return MixerGroup?
function AudioManager:GetAudioMixerGroup(subPath) end

---The source of an object, which gets one if need be.
---@param speaker SceneObject?
---@return AudioSource?
function AudioManager:GetAudioSource(speaker) end

---@return number
function AudioManager:GetMusicVolume() end

---Seconds; 0 for a sound that there is not.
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

---With (soundName, trans, volume, isLoop): A sound that does not loop plays over the others, as loud as its source happens to be.
---@overload fun(self: AudioManager, soundName: string?, volume: number, isLoop: boolean)
---@overload fun(self: AudioManager, soundName: string?, trans: SceneObject?, volume: number, isLoop: boolean)
function AudioManager:Play2DSound() end

---Replaces what the object's source plays.
---@param soundName string?
---@param trans SceneObject?
---@param volume number
---@param isLoop boolean
function AudioManager:Play2DTargetSound(soundName, trans, volume, isLoop) end

---The same for a row of the audio table.
---With (soundName, mixerName, trans, isLoop): Plays a sound at the place of an object. Answers its source; nil when it cannot be played.
---@overload fun(self: AudioManager, soundName: string?, mixerName: string, trans: SceneObject?, isLoop: boolean): AudioSource?
---@param id integer
---@param mixerName string
---@param trans SceneObject?
---@return AudioSource?
function AudioManager:Play3DSound(id, mixerName, trans) end

---Fades the music out and starts it anew, silent until somebody sets its volume.
---@overload fun(self: AudioManager, musicName: string?)
---@overload fun(self: AudioManager, musicName: string?, volume: number)
function AudioManager:PlayMusic() end

---Changes the music; where there is none, it stays silent.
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

function AudioManager:Stop2DSound() end

---@param trans SceneObject?
function AudioManager:Stop2DTargetSound(trans) end

---@overload fun(self: AudioManager, soundName: string?, trans: SceneObject?)
---@param trans SceneObject?
function AudioManager:Stop3DSound(trans) end

---@param soundName string?
function AudioManager:StopLoop2DSound(soundName) end

function AudioManager:StopMusic() end

---Plays sounds from the place of its object.
---@class AudioSource: Component
---@overload fun(): AudioSource
---@field Group MixerGroup? Null plays outside of all groups.
---@field IsPlaying boolean `Sound` is sounding or paused. Sounds played once do not count.
---@field Loop boolean
---@field MaxDistance number From this distance on it is not heard.
---@field MinDistance number Up to this distance it has its full volume.
---@field Pitch number
---@field PlayOnStart boolean
---@field Sound Sound? What `Play` plays.
---@field Spatialization number 0: equally loud everywhere; 1: placed in the world.
---@field Volume number
AudioSource = {}

---@param source Component
function AudioSource:CopyFrom(source) end

function AudioSource:Pause() end

---Plays its sound from the start.
function AudioSource:Play() end

---Plays a sound over whatever plays.
---@param sound Sound
function AudioSource:PlayOneShot(sound) end

function AudioSource:Resume() end

function AudioSource:Stop() end

---Moves its box off the panels that would cover it: below them, or beside them towards the middle of the screen.
---@class AvoidPanels: UiComponent
---@overload fun(): AvoidPanels
---@field Direction AvoidDirection
AvoidPanels = {}

---@param source Component
function AvoidPanels:CopyFrom(source) end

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

---Where the player goes after a battle. Only scripts use it.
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

---What happens to a unit, as its own listeners hear it.
---Units, projectiles among them, come as entity ids, and places in position units. A skill comes as its id at the level at which it is cast, and an initial id stands for all of its levels. A skill hash names the unit's skill, a cast the one time that it was cast.
---@enum BATTLE_UNIT_EVENT
BATTLE_UNIT_EVENT = {
  ---Is never raised.
  None = 0,
  ---It was hurt. The hit shows scripts nothing: theirs is `OnLuaHurted`. One argument: hit.
  OnHurted = 1,
  ---In the air it stops rising. No arguments.
  OnMoveTop = 2,
  ---It comes down from the air. No arguments.
  OnHitGround = 3,
  ---Its hit is about to damage a target. 3 arguments: target, skill, skill hash.
  OnHitLua = 4,
  ---Its projectile has come to the end of its way. The side is 1 along +x, else 0; of one that circles 90 or 270. 7 arguments: x, y, z, skill, battle effect, side, projectile.
  OnLuaMoveEnd = 5,
  ---It casts the skill of the attack button. One argument: skill.
  OnLuaNormalAttack = 6,
  ---It hits with a skill of the attack button. 2 arguments: target, skill.
  OnLuaNormalAttackToTarget = 7,
  ---It kills with a skill of the attack button. 2 arguments: target, skill.
  OnLuaNormalAttackKill = 8,
  ---Its hit has damaged a target. 9 arguments: target, skill, skill hash, the unit itself, battle effect, DAMAGE_TYPE, DAMAGE_ELEMENT_TYPE, damage in shown HP as a 64-bit value, 2 for a normal or 3 for a critical hit.
  OnLuaHurtTarget = 9,
  ---The hero has been made. It comes once: each room tells `OnEnterScene`. No arguments.
  OnLuaHeroInited = 10,
  ---Is never raised.
  OnLuaShapeShiftIn = 11,
  ---Is never raised.
  OnLuaShapeShiftOut = 12,
  ---A new life puts on a piece of equipment. Its own scripts begin later: only those of others hear it. 2 arguments: id, whether that is a weapon.
  OnLuaPutOnEquip = 13,
  ---Is never raised.
  OnLuaPutOffEquip = 14,
  ---A cast is over or was broken off. Of a chain only the last one tells it, and those that were over before the next began. 5 arguments: caster, skill hash, skill, initial id, cast.
  OnLuaSkillFreeFinish = 15,
  ---A cast was broken off. 4 arguments: skill, initial id, cast, skill hash.
  OnLuaSkillBreak = 16,
  ---A cast was broken off. 2 arguments: skill hash, caster.
  OnSkillBreakHash = 17,
  ---Its projectile meets a unit. 6 arguments: target, skill hash, heading in degrees, skill, battle effect, projectile.
  OnTrajectoryHit = 18,
  ---Its hit has taken a target's last HP. One death can raise it twice. One argument: target.
  OnTargetUnitDeath = 19,
  ---The party steps through a portal. No arguments.
  BattlePortalTransfer = 20,
  ---Is never raised.
  BattlePortalOver = 21,
  ---Is never raised.
  EnterIdleState = 22,
  ---It fires a projectile. 3 arguments: skill hash, skill, projectile.
  OnTrajectoryStart = 23,
  ---Raised on a region. One argument: who has stepped in.
  OnEnterBattleRegion = 24,
  ---Raised on a region. One argument: who has left.
  OnExitBattleRegion = 25,
  ---A hit has damaged it. Other losses of HP, as by a bleeding, do not tell this. 4 arguments: attacker, skill, DAMAGE_TYPE, damage in shown HP as a 64-bit value.
  OnLuaHurted = 26,
  ---A hit is about to damage it. 4 arguments: attacker, skill, cast, skill hash.
  OnLuaPreHurted = 27,
  ---A hit has missed it or was avoided. 4 arguments: attacker, skill, cast, skill hash.
  OnLuaFinishPreHurted = 28,
  ---Its hit has missed. 3 arguments: target, skill, skill hash.
  OnLuaHitMiss = 29,
  ---It begins to do something else. One argument: ACTION_STATE.
  OnLuaEnterActionState = 30,
  ---It ends what it was doing. One argument: ACTION_STATE.
  OnLuaExitActionState = 31,
  ---A grab has carried it to where it wanted it. One argument: who holds it.
  OnLuaBeGrabShake = 32,
  ---A grab throws it. No arguments.
  OnLuaBeGrabEnd = 33,
  ---Is never raised.
  OnLuaBeGrabBreak = 34,
  ---It begins a cast. 5 arguments: skill, skill hash, script type of the skill, cast, initial id.
  OnLuaFreeSkill = 35,
  ---The player or the AI asks whether a follow-up can be cast that is not enabled, also without a press. Who enables it now allows the cast. One argument: skill.
  OnLuaQteCheck = 36,
  ---Lying, it gets on its knees. No arguments.
  OnEnterLyingCrouch = 37,
  ---It no longer kneels. No arguments.
  OnExitLyingCrouch = 38,
  ---It has lost a buff. 3 arguments: buff, BUFF_TYPE, caster.
  OnBuffRemoved = 39,
  ---It dies. No arguments.
  OnSelfWillDead = 40,
  ---A monster has died that tells it so by BroadcastDeadMsgToUnit. 5 arguments: kind, monster, its x, 0, its z.
  OnOtherDead = 41,
  ---It has survived damage, and all that the hit does is done. 2 arguments: attacker, skill.
  OnLuaFinishHurt = 42,
  ---A cast is over, and what waited for that has been told. No arguments.
  OnSkillControlFinish = 43,
  ---The hero enters a room. One argument: type of the room.
  OnEnterScene = 44,
  ---The black screen before the fight is gone. No arguments.
  BattleFinishBlackScreen = 45,
  ---The hero lives again, without what scripts had changed of its attributes and skills. They can change them anew now. One argument: type of the room.
  OnRebirthFinish = 46,
  ---It has called a job summon into the room. Both skills are 0 when a script has called it. 4 arguments: monster, initial id of the skill, kind, skill.
  OnSummonMonster = 47,
  ---One of its skills has changed its level or what it is cast as. One argument: initial id.
  OnSkillIdChange = 48,
  ---Raised on a job summon of a skill: it is ready and has its master. No arguments.
  OnMasterSet = 49,
  ---A cooldown is over. 2 arguments: initial id of the skill, its level.
  OnSkillCDEnd = 50,
  ---It is ready to take part. No arguments.
  OnCreateFinish = 51,
  ---Its hit breaks off what the target is casting. 3 arguments: target, skill, skill hash.
  OnBreakSkillHurt = 52,
  ---It, or a job summon of its own, has killed with a skill. 2 arguments: target, skill.
  OnLuaSkillKill = 53,
  ---It begins to charge a skill. One argument: skill.
  OnLuaStartSkillCharge = 54,
  ---It no longer charges a skill. 2 arguments: skill, initial id.
  OnLuaEndSkillCharge = 55,
  ---Its HP has changed. What a protection or a rebirth gives it is not counted. One argument: by how much as stored.
  OnLuaHpChange = 56,
  ---A job summon that a skill has called is gone. One argument: skill.
  OnSummonMonsterDead = 57,
  ---A protection has saved it from death. One argument: uid of the script that gave it.
  OnLuaActiveDeathProtection = 58,
  ---It has got a buff. 5 arguments: buff, BUFF_TYPE, caster, skill, duration in ms.
  OnBuffAdd = 59,
  ---Its skill has hit and not killed. 2 arguments: target, skill.
  OnLuaSkillNotKill = 60,
  ---Its skill is about to change a target's HP. 2 arguments: target, skill.
  OnLuaSkillStartChangeHp = 61,
  ---Its projectile is gone. 3 arguments: skill hash, skill, projectile.
  OnTrajectoryDispose = 62,
  ---The hero has hit. One argument: how many hits came in a row before.
  OnComboRefresh = 63,
  ---Its plain shield is used up. No arguments.
  OnShieldEmpty = 64,
  ---Its hit was avoided. 3 arguments: target, skill, skill hash.
  OnLuaHitAvoid = 65,
  ---It has turned to the other side. No arguments.
  AfterChangeDirection = 66,
  ---Somebody has stepped into a halo that it bears. 2 arguments: who, buff.
  OnLuaUnitEnterHalo = 67,
  ---Somebody has left a halo that it bears. 2 arguments: who, buff.
  OnLuaUnitExitHalo = 68,
  ---Its HP counts as locked, or no longer. One argument: true or false.
  OnUnitLockHpToggle = 69,
  ---It lies down to play dead, or gets up from it. One argument: true or false.
  OnUnitFakeDeadStatus = 70,
  ---It is to play dead, or no longer. One argument: true or false.
  OnUnitFakeDeadStatusToggle = 71,
  ---A buff begins to work on it. 4 arguments: buff, BUFF_TYPE, caster, skill.
  OnBuffEnable = 72,
  ---A buff no longer works on it. 4 arguments: buff, BUFF_TYPE, caster, skill.
  OnBuffDisable = 73,
  ---A buff begins to work on somebody who has one from a halo that it bears. 2 arguments: who, buff.
  OnHaloTargetBuffEnable = 74,
  ---A buff no longer works on somebody who has one from a halo that it bears. 2 arguments: who, buff.
  OnHaloTargetBuffDisable = 75,
  ---A buff from a halo that it bears begins to work. 2 arguments: on whom, buff.
  BuffEnableInformHalo = 76,
  ---A buff from a halo that it bears no longer works. 2 arguments: on whom, buff.
  BuffDisableInformHalo = 77,
  ---It has moved over the ground. 3 arguments: x, y, z.
  OnLuaUnitPosChange = 78,
  ---A box of its skill has hit nobody. No arguments.
  AttackBoxHitEmpty = 79,
  ---It begins to sing a skill. 2 arguments: skill, skill hash.
  OnLuaSkillSingStart = 80,
  ---It no longer sings a skill, whatever the reason. 2 arguments: skill, skill hash.
  OnLuaSkillSingEnd = 81,
  ---It has sung a skill to its end. 2 arguments: skill, skill hash.
  OnLuaSkillSingFinish = 82,
  ---The skill of its last stand is over. 3 arguments: caster, skill hash, skill.
  OnGuiXiSkillFreeFinish = 83,
  ---Its last stand begins. One argument: the unit itself.
  EnterGuiXiState = 84,
  ---Its last stand ends with the skill that it casts. One argument: the unit itself.
  ExitGuiXiState = 85,
  ---A shield is gone. 3 arguments: hash, ShieldCreatorSourceType, scriptId that a script gave.
  OnLuaShieldRemove = 86,
  ---A script was opened on it whose row says isOpenBroadcast. 2 arguments: row of BattlePandorasConfig, row of BattlePandoraScriptsConfig.
  OnLuaPandoraOpen = 87,
  ---An actor has joined the battle. One argument: who.
  OnSceneUnitEndCreate = 88,
  ---A unit has died. One argument: who.
  OnSceneUnitDead = 89,
  ---It has spent a soft cancel. No arguments.
  OnSoftSkillCost = 90,
  ---It has got a shield. 3 arguments: hash, ShieldCreatorSourceType, scriptId that a script gave.
  OnLuaShieldCreate = 91,
  ---Somebody's cast is over. Only after AddLogicEvent. 4 arguments: caster, skill hash, cast, skill.
  OnFinishFreeSkill = 92,
  ---The monster stands ready. No arguments.
  OnBirthFinish = 93,
  ---It was grabbed. One argument: cast.
  OnBeGrabSendToPandora = 94,
  ---Somebody begins a cast. Only after AddLogicEvent. 6 arguments: caster, initial id, initial id of what it is cast as, skill, skill hash, cast.
  OnUnitStartFreeSkill = 95,
  ---Somebody else has got a buff. Only after AddLogicEvent. 2 arguments: who, buff.
  OnUnitAddBuff = 96,
  ---Somebody else has lost a buff. Only after AddLogicEvent. 2 arguments: who, buff.
  OnUnitRemoveBuff = 97,
  ---A hit is about to meet it. Who takes the ability BeHit from it now lets the hit pass. 4 arguments: attacker, skill, skill as it is cast, cast.
  OnSelectedToHit = 98,
  ---It has stepped into a halo. 3 arguments: who bears it, buff, buff hash.
  OnLuaEnterHalo = 99,
  ---It has left a halo. 3 arguments: who bears it, buff, buff hash.
  OnLuaExitHalo = 100,
  ---Whether its hit meets a target is settled. 4 arguments: target, skill, skill as it is cast, cast.
  OnLuaFinishSelectToHit = 101,
  ---A hero has died. Only after AddLogicEvent. One argument: who.
  OnSceneHeroDeadFinish = 102,
  ---Somebody else is about to take HP from it. 3 arguments: who, how much as stored, DAMAGE_TYPE.
  OnLuaStartDamageChangeHp = 103,
  ---It hits with what does no damage, such as a healing. 3 arguments: target, skill, initial id.
  OnLuaNotDamageAttackHit = 104,
  ---A script calls TriggerPandoraEvent. One argument: its number.
  OnTriggerPandoraEvent = 105,
  ---The time of an AddUnitDelayAction has come. One argument: its text.
  OnTriggerPandoraAction = 106,
  ---The hero's player has clicked in the game of this name. No arguments.
  OnLuaClickRemoveBear = 107,
  ---What its equipment adds by chance is in force. No arguments.
  OnRandEffectsApplyFinish = 108,
  ---Its plain shield has changed. One argument: what is left in stored HP.
  OnLuaBaseShieldChange = 109,
  ---A skill has cost the hero items. 2 arguments: item, number.
  OnLuaSkillCostItems = 110,
  ---Is never raised.
  CounterSuccessEvent = 111,
  ---The HP of a monster that serves it has changed. 2 arguments: who did it, by how much as stored.
  OnLuaHpChangeToMaster = 112,
  ---Is never raised.
  ShowCounterSkillEvent = 113,
  ---Somebody has stepped into a halo that a servant of its own bears. 4 arguments: caster of the halo, who, buff, servant.
  OnLuaUnitEnterHaloToMaster = 114,
  ---Somebody has left a halo that a servant of its own bears. 4 arguments: caster of the halo, who, buff, servant.
  OnLuaUnitExitHaloToMaster = 115,
  ---Raised on all monsters by a message of the server. One argument: its text.
  OnLuaTb80BreakTower = 116,
  ---The cast of a unit that serves it is over. 5 arguments: caster, skill hash, skill, initial id, cast.
  OnLuaFinishFreeSkillToMaster = 117,
  ---The hero's rage begins. No arguments.
  OnLuaStartAngrying = 118,
  ---The hero's rage ends. No arguments.
  OnLuaEndAngrying = 119,
  ---A dialogue has ended while the room waits for one. One argument: the dialogue that it waits for.
  OnLuaDialogFinish = 120,
  ---From here on come the numbers that a Halo element of a timeline can raise on who enters or leaves it. 3 arguments: parameter of the element, whether it enters, who.
  SkillHaloEventStart = 10000,
  ---The last of those numbers. 3 arguments: parameter of the element, whether it enters, who.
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

---Sky and far layers, cut out flat like paper. Each is painted once, from the back to the front.
---@class Backdrop: Asset
---@overload fun(): Backdrop
---@field Layers List<any>
Backdrop = {}

---An entry of a unit's crit table, which battle scripts fill.
---@class BattleCritData
---@overload fun(): BattleCritData
---@field multiple integer
---@field probability integer
BattleCritData = {}

---What many rooms of the battle ask for, one file a theme.
---@class BattleHelper
---@field CheckDuration number
---@field CheckStartTime integer
---@field FPS number
---@field FpsCheckSum number
---@field FrameUpdate integer Frames of the running sample.
---@field IsGmAutoFight boolean Developers wish that their hero fights by itself. It is only noted here: the scripts see to it.
---@field IsHandleLowFPS boolean
---@field IsLoopPlayRecord boolean Notes the name of each record that starts in `LoopPlayRecordName`. To play it again is up to the scripts.
---@field IsLowFPS boolean
---@field IsPlayRecordHideUI boolean Hides the interface while a record plays.
---@field LastUpdateShowTime number
---@field LoopPlayRecordName string
---@field LowFpsNum number
---@field NeedFpsCheck boolean
---@field WeekAttrId integer
---@field m_IsOfflineElite boolean
---@field m_OfflineEliteLevelId integer
BattleHelper = {}

---Hangs an effect on an object or, when the effect names one, on a point below it.
---@param parent SceneObject?
---@param effectId integer
---@return SceneObject?
function BattleHelper.AddEffectIdToGameObject(parent, effectId) end

---@param angle FFactor
---@return FFactor
function BattleHelper.AngleToRadian(angle) end

---Shows or hides an actor with its shadow. What else hides it goes on doing so.
---@param actor any
---@param show boolean
function BattleHelper.AvatarShowAndHide(actor, show) end

---Sends what the player has to say about the running battle, until the server has taken one such report.
---@param problem1 string?
---@param desc string?
---@param appVerision string?
---@param resVersion string?
function BattleHelper.BattleFeedback(problem1, desc, appVerision, resVersion) end

---A point given from the current room's position, kept inside its walk grid.
---@param x integer
---@param y integer
---@param z integer
---@return any
function BattleHelper.CalcFixPosInScene(x, y, z) end

---@return boolean
function BattleHelper.CantUseMedicineInBattle() end

---@return boolean
function BattleHelper.CantUseRebornCoinInBattle() end

---The overlap of the first pair of boxes that meet, among the first so many of each side.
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

---Whether an effect is the own player's affair: not that of other heroes or of what belongs to them.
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

---@param buffId integer
---@param resDic any
function BattleHelper.CollectResByBuff(buffId, resDic) end

---Unlike the others, this lists a name as often as it is given.
---@param effectIds integer[]?
---@param resDic any
function BattleHelper.CollectResByEffectId(effectIds, resDic) end

---@param pandoraId integer
---@param resDic any
function BattleHelper.CollectResByPandora(pandoraId, resDic) end

---Walks a timeline and those that it leads to, each once in a battle.
---@param action any
---@param resDic any
---@param actor any Who plays it: what only its own player would see is left out for other heroes.
---@param config any
function BattleHelper.CollectResBySa(action, resDic, actor, config) end

---@param config any
---@param resDic any
function BattleHelper.CollectResBySkillConfig(config, resDic) end

---The side to which a heading in degrees turns a unit: 90 or 270. Straight towards or away from the viewer keeps the present one.
---@param current number
---@param wanted number
---@return number
function BattleHelper.ConvertUnitAngle(current, wanted) end

function BattleHelper.CreateLocalBattle() end

function BattleHelper.CreateLocalBossBattle() end

---@overload fun(go: SceneObject?, active: boolean)
---@param component Component?
---@param active boolean
function BattleHelper.CustomActive(component, active) end

---A name that only begins with a dot has no extension.
---@param name string?
---@return string?
function BattleHelper.EraseExtension(name) end

---The place, for `SetRecordPlayerIndex`, of the player who has made a client's record.
---@param recordName string?
---@return integer
function BattleHelper.FindRecordingPlayerIndex(recordName) end

---@param name string
---@return string
function BattleHelper.FormatString(name) end

---With (fields): Gives attribute fields back to their pool; the list stays as it is.
---@overload fun(fields: any[]?)
---@param fields any
function BattleHelper.FreeObjectPool(fields) end

---A new number of the battle's common counter.
---@return integer
function BattleHelper.GenBundleHash() end

---Moves an identifier counter on by one; 0 is never issued.
---@param counter integer
---@return integer
function BattleHelper.GenerateGameHash(counter) end

---@param array integer[]?
---@param key integer
---@return integer
function BattleHelper.GetArrayIndex(array, key) end

---The skill whose levels the given one belongs to.
---@param skillId integer
---@return integer
function BattleHelper.GetBaseSkillId(skillId) end

---@return boolean
function BattleHelper.GetBattleCheckSyncEnable() end

---@return BATTLE_TYPE
function BattleHelper.GetBattleType() end

---@return boolean
function BattleHelper.GetBattleWriteLogEnable() end

---@return boolean
function BattleHelper.GetBattleWriteRecordEnable() end

---@param args any[]?
---@return integer
function BattleHelper.GetBuffExtDamageRate(args) end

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

---The sum of the values of one type; for attributes their list, or nil.
---@param checkType integer
---@param args any[]?
---@return any
function BattleHelper.GetBuffExtraValue(checkType, args) end

---Whether the configuration comes from the database.
---@return boolean
function BattleHelper.GetConfigLoadType() end

---@return integer
function BattleHelper.GetCurFrame() end

---@param args any[]?
---@return integer
function BattleHelper.GetDamageJumpTargetParam(args) end

---@return integer
function BattleHelper.GetEditorPrefsBattleType() end

---@return integer
function BattleHelper.GetEditorPrefsJobId() end

---@return any
function BattleHelper.GetEditorPrefsMonsterData() end

---The stored page of a job, which the battle's first player takes at once; without a sound one, a new page.
---@param jobId integer
---@return any
function BattleHelper.GetEditorPrefsSkills(jobId) end

---@param jobId integer
---@return integer
function BattleHelper.GetEditorPrefsWeaponId(jobId) end

---The first way of that type in which a hit shows on its victim.
---@param attrConfig any
---@param type BattleExpressionType|integer
---@return any
function BattleHelper.GetExpressionConfig(attrConfig, type) end

---What the own player calls a piece of clothing, as a language key.
---@param config any
---@return string
function BattleHelper.GetFashionNameBySex(config) end

---The shape that a complete suit gives a hero of that sex in battle; nil for none.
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

---Zero for any two directions. Scripts know it so, and the angle would change their battles.
---@param a any
---@param b any
---@return FFactor
function BattleHelper.GetRadian(a, b) end

---The names of all files in the record folder, in no order; nil when there is no such folder.
---@return string[]?
function BattleHelper.GetRecordFiles() end

---A few lines about a record of the kind that is set, or "invalid".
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

---A timeline with elements of its own; nil when the file is missing or broken.
---@param name string?
---@return any
function BattleHelper.GetSkillActionData(name) end

---The public fields and properties of an object, one a line; for debugging.
---@generic T
---@param type T
---@param obj any
---@return string
function BattleHelper.GetTypeInfoString(type, obj) end

---@return boolean
function BattleHelper.IsClientRecordOldHead() end

---Whether one of the buffs is of one of the types.
---@param buffIds integer[]?
---@param buffTypes System.IntList?
---@return boolean
function BattleHelper.IsContainBuffType(buffIds, buffTypes) end

---@param type BattleUnitSortType|integer
---@return boolean
function BattleHelper.IsDistanceSort(type) end

---Whether a file of the record folder holds an editor battle. Its player has no role, so `GetRecordHeader` calls it invalid.
---@param recordName string?
---@return boolean
function BattleHelper.IsEditorRecord(recordName) end

---Whether a point lies, seen from above, in a quadrilateral or on its edge.
---@param point Vec3
---@param v0 Vec3
---@param v1 Vec3
---@param v2 Vec3
---@param v3 Vec3
---@return boolean
function BattleHelper.IsINRect(point, v0, v1, v2, v3) end

---Whether units of these scene layers meet; layer 0 is everywhere.
---@param a LayerSceneTag|integer
---@param b LayerSceneTag|integer
---@return boolean
function BattleHelper.IsInSameLayer(a, b) end

---@param unit any
---@return boolean
function BattleHelper.IsMonsterIsChaos(unit) end

---Whether mystery attributes that are bound to these situations work in a level of that type; without any they always do.
---@param situtaion integer[]?
---@param levelType BATTLE_LEVEL_TYPE|integer
---@return boolean
function BattleHelper.IsMysteryEnable(situtaion, levelType) end

---Tables write "-" for no text.
---@param text string?
---@return boolean
function BattleHelper.IsStringValid(text) end

---The cross product of the ways from p0 to p1 and to p2: its sign tells on which side of the first p2 lies.
---@param p1x number
---@param p1y number
---@param p2x number
---@param p2y number
---@param p0x number
---@param p0y number
---@return number
function BattleHelper.Multiply(p1x, p1y, p2x, p2y, p0x, p0y) end

---Holds all particles and clips below an object, or lets them go on.
---@param go SceneObject?
---@param paused boolean
function BattleHelper.PauseEffect(go, paused) end

---Replays the record in a game server's answer, which the scripts hand on as it came.
---@param luaBuffer string?
function BattleHelper.PlayBattleRecord(luaBuffer) end

---@param unit any
---@param attrConfig any
---@param attackerDirection integer
function BattleHelper.PlayBodyShakeExpression(unit, attrConfig, attackerDirection) end

---Lets a drop of healing fly from a place to a unit.
---@param startPos Vec3
---@param unit any
function BattleHelper.PlayRecoverBloodEff(startPos, unit) end

---@param actor any
---@param equipConfig any
---@param strengLv integer
---@param growthLv integer
function BattleHelper.RefreshWeapon(actor, equipConfig, strengLv, growthLv) end

---Reads the player's switches anew, also in the middle of a battle.
function BattleHelper.ResetBattleEffToggles() end

---@param dir any
---@param radian FFactor
---@return any
function BattleHelper.RotateX(dir, radian) end

---@param dir any
---@param radian FFactor
---@return any
function BattleHelper.RotateY(dir, radian) end

---Turns the other way round than the turns about x and y; skill data counts on it.
---@param dir any
---@param radian FFactor
---@return any
function BattleHelper.RotateZ(dir, radian) end

---Rounds to so many decimals by way of one more, ties to even each time: fractions turn into floats like this.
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

---A message as scripts send it.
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

---Marks an effect as made by a skill.
---@param go SceneObject?
function BattleHelper.SetEffTypeToSkill(go) end

---The player has answered the notice, perhaps with other settings.
function BattleHelper.SetFpsHandled() end

---@param isOn boolean
function BattleHelper.SetGmAutoFight(isOn) end

---@param actor any
---@param isShow boolean
---@param back boolean
---@param time integer
---@param hudResName string?
function BattleHelper.SetHudCountTime(actor, isShow, back, time, hudResName) end

---@param actor any
---@param isShow boolean
---@param time integer
function BattleHelper.SetHudTextCountTime(actor, isShow, time) end

---@param isHandled boolean
function BattleHelper.SetIsHandleLowFps(isHandled) end

---Does nothing: where the configuration comes from is decided when it loads.
---@param isLoadFormDB boolean
function BattleHelper.SetLoadWithDB(isLoadFormDB) end

---@param isLoop boolean
function BattleHelper.SetLoopPlayRecord(isLoop) end

---@param value boolean
function BattleHelper.SetRecordLogCompress(value) end

---Has no effect: the log never tells of HP.
---@param value boolean
function BattleHelper.SetRecordLogHpChange(value) end

---Has no effect but more work: no file takes those lines.
---@param value boolean
function BattleHelper.SetRecordLogSceneHash(value) end

---Has no effect: the log never tells the counters of ids.
---@param value boolean
function BattleHelper.SetRecordLogSceneUnitIndex(value) end

---@param speed number
function BattleHelper.SetRecordPlaySpeed(speed) end

---@param value integer
function BattleHelper.SetRecordPlayType(value) end

---@param index integer
function BattleHelper.SetRecordPlayerIndex(index) end

---A checksum is taken after every step, and with others in the battle sent to the server.
---@param IsEnable boolean
function BattleHelper.SetSyncCheckEnable(IsEnable) end

---What the checksums stand for is written to the sync log.
---@param IsEnable boolean
function BattleHelper.SetSyncCheckLogWriteEnable(IsEnable) end

---Every battle that begins sets this anew, from the preference "SyncWriteRecord".
---@param IsEnable boolean
function BattleHelper.SetSyncCheckRecordWriteEnable(IsEnable) end

---Sets a public field or adds to it; a truth value is set by any number above 0. False when no such field takes a number.
---@generic T
---@param type T
---@param target any
---@param fieldName string
---@param value integer
---@param isAdd boolean
---@return boolean
function BattleHelper.SetValue(type, target, fieldName, value, isAdd) end

---The same for a property, which has to be a whole number.
---@generic T
---@param type T
---@param target any
---@param propertyName string
---@param value integer
---@param isAdd boolean
---@return boolean
function BattleHelper.SetValueForProperty(type, target, propertyName, value, isAdd) end

---Shows a text about a boss; content is its language key.
---@param content string?
function BattleHelper.ShowBossTip1(content) end

function BattleHelper.StartBattleFpsCheck() end

---Picks one of the actor's enemies, wherever it looks, and answers it with its position or the centre of its box.
---@param actor any
---@param type TRAJECTORY_POS_TYPE|integer
---@param isHurtBoxCenter boolean
---@return any
---@return any
function BattleHelper.TrajectLocateTargetPos(actor, type, isHurtBoxCenter) end

---Writes the page's list in force into the description of the first player. Its hero takes the skills when it is made again.
---@param page any
function BattleHelper.UpdateBattleEditorRoleSkills(page) end

---Beginners are not bothered, nor players who have nothing left to switch off.
function BattleHelper.UpdateFpsCheckStatus() end

---Counts one frame of the program.
function BattleHelper.UpdateFrame() end

---@param content string?
function BattleHelper.WriteBattleLog(content) end

---The door to battles, for the scripts and for the program: enters, drives, steers and ends them.
---@class BattleManager: Component
---@overload fun(): BattleManager
---@field Instance BattleManager
---@field IsAudioOpen boolean Units and skills are heard.
---@field IsAutoFight boolean Kept for the scripts; the battle does not look.
---@field IsDirectGiveUp boolean The player has given up a battle that has not started yet; it ends as soon as it does.
---@field m_BattleEntrance any
BattleManager = {}

---Where the player's stick points; the zero vector when it is let go.
---@param dir Vec2
function BattleManager:ActorMove(dir) end

---Notes a prize that the player has turned up after the battle.
---@param itemType integer
---@param itemId integer
---@param itemNum integer
function BattleManager:AddCardFlipData(itemType, itemId, itemNum) end

---Asks for the end of the battle as a defeat.
function BattleManager:AllDeadLoseFight() end

---A player cannot look away from its own hero while that can still fight; a watcher can.
---@param id int64|integer
function BattleManager:CameraFollowPlayer(id) end

---Always true.
---@return boolean
function BattleManager:CanAutoFightChange() end

---Whether the own hero drinks by itself.
---@return boolean
function BattleManager:CanAutoUseHpItem() end

---Whether this client can halt the battle.
---@return boolean
function BattleManager:CanLocalPause() end

---The own player does not want to come back to life.
function BattleManager:CancelRebirth() end

---The player does not want to go into the next run.
function BattleManager:CancelShenYuanAgain() end

---Takes away the battle and all that it has left anywhere else, however far it had come. Tables and assets stay.
function BattleManager:ClearBattle() end

---Ends the monsters of the training.
function BattleManager:ClearTrainMonsters() end

---Counts the damage of the training anew.
function BattleManager:ClearTrainStatistics() end

---Raises OnLuaClickRemoveBear on the own hero, for all players.
function BattleManager:ClickRemoveBear() end

---Ends the battle and frees all that was loaded for it. The scripts call it when they leave.
function BattleManager:Dispose() end

---Breaks the training off.
function BattleManager:EndTrain() end

---Takes a way into a battle, unless another has been taken.
---@param entrance any
function BattleManager:Enter(entrance) end

---Asks the game server for a battle, over the link "Game". Whatever is left of the last one goes first.
---@param levelId integer
---@param matchToken string?
function BattleManager:EnterBattle(levelId, matchToken) end

---Begins the editor's battle, without a server.
function BattleManager:EnterTestBattle() end

---Goes on to the next depth of an endless battle, for all players.
function BattleManager:EnterTheEndlessFarming() end

---Asks to watch the running battle that has this uid.
---@param uid string?
---@param type integer
---@param matchToken string?
function BattleManager:EnterWatchBattleReq(uid, type, matchToken) end

---Wins an endless battle at the depth that it has come to, with all of the reward.
function BattleManager:ExitTheEndlessFarming() end

---The player no longer watches a battle.
function BattleManager:ExitWatchBattle() end

---The player has read a dialogue. One that the level has opened ends with a command that names it, in the same step for everybody, and once.
---@param dialogId integer
function BattleManager:FinishDialog(dialogId) end

---The player has read a tip of the guide. It acts at once, on this client alone.
---@param guideTipId integer
function BattleManager:FinishGuideTip(guideTipId) end

---Gives up now or, while the battle still loads, when it starts. If that takes too long, the battle is left without a result.
function BattleManager:FlowGiveUp() end

---Lets the camera follow the next player.
function BattleManager:FollowNextPlayer() end

---Puts a skill of a hero into its cooldown, or all for 0; of one with a follow-up only that. It acts at once, on this client alone.
---@param unitId integer
---@param skillId integer
function BattleManager:ForceEnterSkillCD(unitId, skillId) end

---A skill button goes down or up, is dragged, or breaks its skill off; angle is in whole degrees.
---@param slot SKILL_SLOT|integer
---@param status InputStatus|integer
---@param angle integer
function BattleManager:FreeSkill(slot, status, angle) end

---The running battle of three against three, or nil.
---@return any
function BattleManager:Get3v3Battle() end

---What all players have achieved in a battle between teams, as JSON.
---@return string?
function BattleManager:Get3v3BattleResult() end

---Whether the own hero comes back to life by itself while it fights by itself.
---@return boolean
function BattleManager:GetAIAutoRebirth() end

---The damage of the training as "whole|in a second".
---@return string
function BattleManager:GetAccMonsterTotalHurt() end

---How often the players' heroes have died in this battle.
---@return integer
function BattleManager:GetAllDeadCount() end

---Below how many per cent of its HP the own hero drinks by itself.
---@return integer
function BattleManager:GetAutoUsePercent() end

---@return integer
function BattleManager:GetBattleDisplayDelay() end

---The picture of a player.
---@param roleId int64|integer
---@return string
function BattleManager:GetBattleFashionHead(roleId) end

---The ms that the battle has been fought.
---@return integer
function BattleManager:GetBattlePastTime() end

---What the clock of an endless battle shows, in ms.
---@return integer
function BattleManager:GetBattlePhaseTime() end

---The ms since the battle began. They stand still during a dialogue.
---@return integer
function BattleManager:GetBattleTime() end

---1 for success or else 0, and the time in ms; nil in a level that does not count it.
---@return System.IntList?
function BattleManager:GetBattleTimeResult() end

---@return BATTLE_TYPE
function BattleManager:GetBattleType() end

---The other players of a battle between teams.
---@return System.PlayerUiInfoList?
function BattleManager:GetBattleView3v3PlayersInfo() end

---The heroes of the room, the own one first.
---@return System.PlayerUiInfoList
function BattleManager:GetBattleViewPlayersInfo() end

---The ms that a buff has left; without an actor, on the own hero.
---@param buffConfigId integer
---@param actor any
---@return integer
function BattleManager:GetBuffSurplusTime(buffConfigId, actor) end

---Whether the clock of an endless battle stands still, and with it the time of the depth.
---@return boolean
function BattleManager:GetClockPhaseTimeStatus() end

---Somebody who stands in the room, by the id of its row.
---@param configId integer
---@return SceneObject?
function BattleManager:GetConfigNpc(configId) end

---How many items the own player has that skills cost.
---@param configId integer
---@return integer
function BattleManager:GetCostItemNum(configId) end

---1 for success or else 0, and the time in ms; nil in any other level.
---@return System.IntList?
function BattleManager:GetDragonConferenceResult() end

---@return System.PlayerUiInfoList?
function BattleManager:GetDragonConferenceUIInfo() end

---The ms that the depth has taken so far.
---@return integer
function BattleManager:GetEndlessBattleTime() end

---@return any
function BattleManager:GetEntrance() end

---The seconds that a depth may take.
---@return integer
function BattleManager:GetGreedIntervalTime() end

---Always empty.
---@return string
function BattleManager:GetHeroAttr() end

---@return integer
function BattleManager:GetInspireItem() end

---@return integer
function BattleManager:GetLevelConfigId() end

---How often players can still come back to life in this level.
---@return integer
function BattleManager:GetLevelRebornLeftCount() end

---@return string
function BattleManager:GetLevelUid() end

---Attributes of the own hero as text: "2,2,0|2,12,1" (main type, sub type, 1 for a percentage) gives "1234,12.5%,".
---@param strAttr string?
---@return string
function BattleManager:GetMainActorAttr(strAttr) end

---@return integer
function BattleManager:GetMainActorJobId() end

---@return integer
function BattleManager:GetMainActorLevel() end

---Where the own hero stands in the interface, and in z the way it faces.
---@return Vec3
function BattleManager:GetMainActorSkillJoyTipInfo() end

---Somebody who stands in the room, by entity id.
---@param entityIndex integer
---@return SceneObject?
function BattleManager:GetNpc(entityIndex) end

---How many phases the players have come through.
---@return integer
function BattleManager:GetPassPhase() end

---The share of a kind of attributes that counts in this week of the league.
---@param type LeagueWeekAttrDisType|integer
---@return FFactor
function BattleManager:GetRankWeekAttrDis(type) end

---How many coins the own player has to bring somebody back.
---@return integer
function BattleManager:GetRebirthCoinNum() end

---@return integer
function BattleManager:GetRssItem() end

---How often the own player was hit in this battle.
---@return int64
function BattleManager:GetSelfBeHurtCount() end

---Three against three: whether it is the own player's turn to fight.
---@return boolean
function BattleManager:GetSelfInBattle() end

---How often the own player has come back to life in this battle.
---@return int64
function BattleManager:GetSelfRebornCount() end

---The place of the own player among all; -1 without one.
---@return integer
function BattleManager:GetSelfSeat() end

---1 for success or else 0, and the time in ms; nil in a level that is no race.
---@return System.IntList?
function BattleManager:GetSpeedDraceResult() end

---@return int64
function BattleManager:GetSpeedRaceMaxDamage() end

---@return int64
function BattleManager:GetSpeedRaceTime() end

---@return BattleStatistics?
function BattleManager:GetStatisticsData() end

---@return string?
function BattleManager:GetTavrenBattleResult() end

---Which of the tavern's special skills can be cast, by slot.
---@return any
function BattleManager:GetTavrenSkillStatus() end

---How often all players have come back to life in this battle.
---@return integer
function BattleManager:GetTeamRebornNum() end

---The damage of the training, monster by monster, as JSON.
---@return string
function BattleManager:GetTrainStatisticData() end

---The player leaves the battle, or the record that it is watching.
function BattleManager:GiveUp() end

---The player who watches votes for its side.
function BattleManager:GroupPvpSupport() end

---Whether a kind of attributes counts less in this week of the league.
---@param type LeagueWeekAttrDisType|integer
---@return boolean
function BattleManager:HasRankWeekAttrDis(type) end

---Moves a hero in that one of the eight directions which is nearest.
---@param hero any
---@param dir Vec2
---@param isCheckMain boolean
function BattleManager:HeroMove(hero, dir, isCheckMain) end

---Hides the count of hits in a row.
function BattleManager:HideBattleTopView() end

---@return boolean
function BattleManager:Is3v3Level() end

---The player steers a mark with the button of a slot. It ends with the step of the cast that aims, however long the button is held.
---@param slotId integer
---@return boolean
function BattleManager:IsAiming(slotId) end

---@return boolean
function BattleManager:IsBattlePlayBubblettime() end

---@return boolean
function BattleManager:IsBattleTimeOver() end

---@return boolean
function BattleManager:IsCindralLevel() end

---@return boolean
function BattleManager:IsClientRecordMode() end

---Whether an attribute is one of those that the discount of heart sources spares.
---@param mainType integer
---@param subType integer
---@return boolean
function BattleManager:IsContainsAttributes(mainType, subType) end

---@return boolean
function BattleManager:IsDragonConferenceLevel() end

---@return boolean
function BattleManager:IsEndlessFinish() end

---@return boolean
function BattleManager:IsEndlessLevel() end

---@return boolean
function BattleManager:IsFakeGuildBossBattle() end

---@return boolean
function BattleManager:IsKingTowerClimbingLevel() end

---Whether the own hero is in one of these states of `ACTION_STATE`.
---@param states integer[]?
---@return boolean
function BattleManager:IsMainActorInState(states) end

---@return boolean
function BattleManager:IsMultiPlayer() end

---Always true.
---@return boolean
function BattleManager:IsNotVerifyServerMode() end

---@return boolean
function BattleManager:IsPvpRecord() end

---@return boolean
function BattleManager:IsQinglongNetFinish() end

---@return boolean
function BattleManager:IsRecordEntrance() end

---@return boolean
function BattleManager:IsSelfTrain() end

---Whether this client has asked for the end of the battle.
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

---Opens what the player sees and uses in the battle.
function BattleManager:LoadBattleView() end

---Gives all heroes buffs and scripts, for all players.
---@param buffs integer[]?
---@param pandoras integer[]?
function BattleManager:LuaAddBuffOrPandoraToAllHero(buffs, pandoras) end

---Gives the own hero buffs and scripts, for all players.
---@param buffs integer[]?
---@param pandoras integer[]?
function BattleManager:LuaAddBuffOrPandoraToSelf(buffs, pandoras) end

---The scripts of all clients call this alike, so only one of them sends.
---@param data string?
function BattleManager:LuaAddFrameData(data) end

function BattleManager:OfflineEliteLevelOver() end

---Halts a battle of this client alone, or lets it go on.
---@param value boolean
function BattleManager:Pause(value) end

---Replays a record file of this machine.
---@param recordName string
function BattleManager:PlayBattleRecord(recordName) end

---Replays a record that a server has kept.
---@param info any
function BattleManager:PlayerHistoryRecord(info) end

---Lets all players begin with full health; who climbs a tower alone, with what the last floor has left.
function BattleManager:PrepareStart() end

---The player begins to aim the skill of a slot.
---@param soltId integer
function BattleManager:PressSkillJoystick(soltId) end

---Brings a fallen player back with a coin.
---@param roleId int64|integer
function BattleManager:RebirthPlayer(roleId) end

---Tries to get back the link to the battle's server.
function BattleManager:ReconnectBattleTcp() end

---@param type integer
function BattleManager:RefreshNpcBubbleTxt(type) end

function BattleManager:ReportPlayModeFinish() end

---The one road by which this client ends a battle. The first request counts.
---@param battleResult BATTLE_FINISHTYPE|integer
function BattleManager:ReqFinishBattle(battleResult) end

---Asks the server whether the own hero may use an item. A watcher's main hero is another player's, so it asks nothing.
---@param item any
function BattleManager:ReqUseItem(item) end

---Asks for the end of the battle as a win.
function BattleManager:ReqWinBattle() end

---Sets the clock of an endless battle back to 0.
function BattleManager:ResetClockPhaseTime() end

---Gives the depth all of its time again. It acts at once, on this client alone.
function BattleManager:ResetEndlessBattleTime() end

---Lets the own hero begin a round of a conference, or of its own training, afresh.
function BattleManager:ResetMainActorData() end

---Switches the AI of all monsters on or off, for all players. Switching it on also ends the level's oldest dialogue that is open.
---@param isEnable boolean
function BattleManager:SendAllAiEnableCommand(isEnable) end

---Loses an endless battle, which still pays half of its reward.
function BattleManager:SendFailure() end

---Starts the room's behaviours that wait for this name. It acts at once, on this client alone.
---@param eventName string?
function BattleManager:SendPhaseCustomPreEvent(eventName) end

---Whether the own hero comes back to life by itself while it fights by itself.
---@param isAuto boolean
function BattleManager:SetAIAutoRebirth(isAuto) end

---Lets the own hero fight by itself, or no longer: at once, or as soon as the fight goes on.
---@param value boolean
function BattleManager:SetAutoFight(value) end

---Whether the own hero drinks by itself, and below how many per cent of its HP.
---@param canAutoUse boolean
---@param percent integer
function BattleManager:SetAutoUseHpItem(canAutoUse, percent) end

---Halts the clock of an endless battle and the time of the depth, or lets them go on. It acts at once, on this client alone.
---@param isPause boolean
function BattleManager:SetClockPhaseTimeStatus(isPause) end

---Shows an icon at the bar of a boss, or of a hero. The hash names it.
---@param entityId integer
---@param hash integer
---@param icon string?
---@param tip string?
function BattleManager:SetEntityBuffSysMech(entityId, hash, icon, tip) end

---Greys the icon of `SetEntityBuffSysMech`, with another tip, or gives it back.
---@param entityId integer
---@param hash integer
---@param isDisable boolean
---@param disableTip string?
function BattleManager:SetEntityBuffSysMechDisable(entityId, hash, isDisable, disableTip) end

---Shows an icon at a boss's bar that is filled to a share from 0 to 1. The hash names it.
---@param entityId integer
---@param hash integer
---@param icon string?
---@param tip string?
---@param lblContent string?
---@param progress number
function BattleManager:SetEntityCycleSysMech(entityId, hash, icon, tip, lblContent, progress) end

---Names somebody in the room, on this client alone.
---@param content string
---@param entityIndex integer
function BattleManager:SetNpcHudName(content, entityIndex) end

---While somebody talks, the battle's clock and its monsters stand still.
---@param value boolean
function BattleManager:SetTalk(value) end

---Changes the attributes of the hero for the training, in place of earlier changes, which are told with commas between them.
---@param attrInfo string?
function BattleManager:SetTrainHeroAttr(attrInfo) end

---A monster's entry shows from the moment it is set, and can only be hidden.
---@param entityId integer
---@param hash integer
---@param isShow boolean
function BattleManager:ShowEntityBuffSysMech(entityId, hash, isShow) end

---Begins a training. With commas between them: kind, limit in ms, monster, its attribute group and level, a buff, 1 if every hit breaks, 1 if none misses, another buff, and then changes of the monster's attributes.
---@param trainInfo string?
function BattleManager:StartTrain(trainInfo) end

---Does nothing; scripts may still call it.
---@param uid int64|integer
---@param configId integer
---@param initSoulNum integer
function BattleManager:ToggleShapeShift(uid, configId, initSoulNum) end

---The entity id 0 stands for the own hero, here and below.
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

---Lets a buff rest: it does nothing, and its time runs on.
---@param vitimEntityId integer
---@param buffId integer
function BattleManager:ToolDisableBuff(vitimEntityId, buffId) end

---Lets a buff work.
---@param vitimEntityId integer
---@param buffId integer
function BattleManager:ToolEnableBuff(vitimEntityId, buffId) end

---Leads the room into a phase.
---@param phaseId integer
function BattleManager:ToolGotoDestPhase(phaseId) end

---Kills the enemies around the own hero.
function BattleManager:ToolKillAllMonster() end

---Kills the own hero.
function BattleManager:ToolKillMySelf() end

---Kills the servants of the own hero.
function BattleManager:ToolKillMySommon() end

---@param type integer 0 for the own hero, 1 for the monsters that can be seen, 2 for the other heroes.
---@param mainType integer
---@param subType integer
---@param attrChangeValue number
function BattleManager:ToolModifyAttr(type, mainType, subType, attrChangeValue) end

---Brings the own hero back to life.
function BattleManager:ToolRebornMySelf() end

---Wins, and reports every monster of the level as killed.
function BattleManager:ToolWinBattle() end

---Ends all cooldowns of the hero in a training.
function BattleManager:TrainClearCD() end

---The player aims the skill of a slot in this direction.
---@param slotId integer
---@param dir Vec2
function BattleManager:UpdateCursorDir(slotId, dir) end

---Sets the greed of an endless battle, for all players. The value is "current:most".
---@param value string?
function BattleManager:UpdateGreedValue(value) end

---Names somebody in the room, for all players. The value is "name:entity id".
---@param value string?
function BattleManager:UpdateNpcHud(value) end

---Tells the scripted interface of a hero's HP.
---@param roleId int64|integer
---@param curHp integer
---@param maxHp integer
---@param shiled int64|integer
function BattleManager:UpdateRoleHpInfo(roleId, curHp, maxHp, shiled) end

---What a script's number means. The arguments are not passed on.
---With (item, args): The item works when the server has granted it.
---@overload fun(self: BattleManager, item: any, ...: any)
---@overload fun(self: BattleManager, itemMainType: BATTLEITEM_MAINTYPE|integer, ...: any)
---@param configId integer
---@param ... any
function BattleManager:UseItem(configId, ...) end

---@param data any
---@param callback (fun(obj: any))?
function BattleManager:VerifyBattle(data, callback) end

---What the scripted interface shows of a player.
---@class BattlePlayerUiInfo
---@overload fun(): BattlePlayerUiInfo
---@field curHp integer
---@field entityId integer
---@field headIcon string Empty for the usual icon.
---@field isDead boolean
---@field isRedSide boolean
---@field jobId integer
---@field level integer
---@field maxHp integer
---@field name string?
---@field roleId int64
---@field seat integer
---@field shiled int64
BattlePlayerUiInfo = {}

---@return string
function BattlePlayerUiInfo:GetRoleIdStr() end

---What the scripted interface shows on an item button.
---@class BattlePropSolt
---@overload fun(): BattlePropSolt
---@field configId integer
---@field count integer
---@field slot BATTLE_PROP_SLOT
BattlePropSolt = {}

---The one random source of the battle. Everything that reaches battle state draws from it, in the order in which the simulation visits things, so every machine draws the same numbers. It is shared by the process: one battle at a time.
---@class BattleRandom
---@field FreeRange fun(arg1: integer, arg2: integer): integer A random whole number from the first argument to below the second, for what only the player sees.
---@field m_FrameRandomInfo System.TextList Lines about the current frame's draws, which the checksum details take over.
BattleRandom = {}

---The number of draws since the last seeding.
---@return integer
function BattleRandom.GetRandomNum() end

---@return integer
function BattleRandom.GetSeed() end

---A point at a random whole-degree angle, as far from the centre as a thousandth of a random number from minR to below maxR. Without isBattleRandom the battle's sequence stays untouched.
---@param minR integer
---@param maxR integer
---@param isBattleRandom boolean
---@return any
function BattleRandom.InsideUnitCircle(minR, maxR, isBattleRandom) end

---One draw from 0 to below max, or from above a negative max to 0; 0 without a draw when max is 0.
---@param max integer
---@return integer
function BattleRandom.Random(max) end

---A number from min to below max, without a draw when they are equal.
---@param min integer
---@param max integer
---@return integer
function BattleRandom.RandomRange(min, max) end

---True with the given probability, in steps of 1/1000. Always draws once.
---@param value FFactor
---@return boolean
function BattleRandom.RandomRate(value) end

---An index chosen by weight, or -1 when none is. The first index also gets the lowest ticket of all, and the last is one short.
---@param weights System.IntList?
---@return integer
function BattleRandom.RandomWeight(weights) end

---@param seed integer
function BattleRandom.SetSeed(seed) end

---What is counted in a battle, by the uid of each player, until its end is asked for.
---Damage is part of the checksum: only logic steps may add to it.
---@class BattleStatistics
---@overload fun(players: any[]): BattleStatistics
BattleStatistics = {}

---@param skillId integer
---@param skillUnitFreeHash integer
function BattleStatistics:AccTrainHeroFreeSkill(skillId, skillUnitFreeHash) end

---@param entityId integer
---@param skillId integer
---@param value int64|integer
function BattleStatistics:AccTrainHeroSkillDamage(entityId, skillId, value) end

---@param entityId integer
---@param value int64|integer
function BattleStatistics:AccTrainMonsterTotalHurt(entityId, value) end

---Turns the uid of a tavern's character into that of the player for whom it fights.
---@param uid int64|integer
---@return int64
function BattleStatistics:AccumulatPlayerNum(uid) end

---@param uid int64|integer
---@param value integer
function BattleStatistics:AccumulateAngryActivateSecTime(uid, value) end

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

---False when this death does not count, or has been counted.
---@param uid int64|integer
---@return boolean
function BattleStatistics:AddDeadEntity(uid) end

---@return List<PlayerStatistics>
function BattleStatistics:AllPlayers() end

function BattleStatistics:Dispose() end

---@return int64
function BattleStatistics:GetAllHurtAmount() end

---@param uid int64|integer
---@return int64
function BattleStatistics:GetAngryActivateSecTime(uid) end

---@param uid int64|integer
---@return int64
function BattleStatistics:GetAngryRecoverIntTotal(uid) end

---@param uid int64|integer
---@return int64
function BattleStatistics:GetAngryTimeIntTotal(uid) end

---@param uid int64|integer
---@return int64
function BattleStatistics:GetAttackCount(uid) end

---In the order of their deaths.
---@return List<int64>
function BattleStatistics:GetBattleDeadEntityList() end

---@return integer
function BattleStatistics:GetBattleStartTime() end

---How long the battle took, in ms; 0 until it is finished.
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

---The grade: a `BATTLE_SCORE` in levels with up to three conditions.
---@return integer
function BattleStatistics:GetFinalRate() end

---@param roleId int64|integer
---@return integer
function BattleStatistics:GetFinalRateByVerify(roleId) end

---@param uid int64|integer
---@return int64
function BattleStatistics:GetHurtAmount(uid) end

---@param uid int64|integer
---@return int64
function BattleStatistics:GetHurtBossAmount(uid) end

---@param uid int64|integer
---@return int64
function BattleStatistics:GetMissCount(uid) end

---@param uid int64|integer
---@return int64
function BattleStatistics:GetRebornCount(uid) end

---The own player's results.
---@return List<LevelScoreRank>
function BattleStatistics:GetScoreRank() end

---One result for each rank condition of the level, in their order.
---@param player any
---@return List<LevelScoreRank>
function BattleStatistics:GetScoreRankByPlayer(player) end

---@param roleId int64|integer
---@return List<LevelScoreRank>?
function BattleStatistics:GetScoreRankByVerify(roleId) end

---@return integer
function BattleStatistics:GetTeamRebornNum() end

---@return int64
function BattleStatistics:GetTotalHurtAmount() end

---@return int64
function BattleStatistics:GetTotalHurtBossAmount() end

---@param uid int64|integer
---@return boolean
function BattleStatistics:IsDeath(uid) end

---@return boolean
function BattleStatistics:IsWinBattle() end

function BattleStatistics:SetBattleFinish() end

---Does nothing: the time counts from the creation.
function BattleStatistics:SetBattleStart() end

function BattleStatistics:WinBattle() end

---A picture in memory: three bytes a pixel (red, green, blue), rows from the top.
---@class Bitmap
---@overload fun(width: integer, height: integer, rgb: string): Bitmap
---@field Height integer
---@field Rgb string
---@field Width integer
Bitmap = {}

---A part of it; what lies outside is left out.
---@param x integer
---@param y integer
---@param width integer
---@param height integer
---@return Bitmap
function Bitmap:Crop(x, y, width, height) end

---As a JPEG file; quality from 1 to 100.
---@param quality? integer
---@return string
function Bitmap:ToJpeg(quality) end

---As a PNG file.
---@return string
function Bitmap:ToPng() end

---A box along the axes of the world.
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
---@field Key Key Presses it from the keyboard.
Button = {}

---@param source Component
function Button:CopyFrom(source) end

---An eye in the scene. It looks along the z axis of its object and works without a window.
---@class Camera: Component
---@overload fun(): Camera
---@field BackgroundImage Sprite?
---@field CullingMask integer The layers that it draws, one bit each.
---@field Far number
---@field FieldOfView number Degrees from the bottom to the top of the picture.
---@field HidesBackground boolean Sky, backdrop and floor give way to black, or to the picture `BackgroundImage`.
---@field Near number
---@field OrthographicSize number Above 0 nothing gets smaller with distance, and half the picture is so many metres high.
---@field SortOrder integer Cameras with a higher order draw over the others.
Camera = {}

---@param source Component
function Camera:CopyFrom(source) end

---What lies under a point of the screen, in pixels.
---@param screen Vec2
---@return Ray
function Camera:ScreenToRay(screen) end

---The same in pixels of the screen.
---@param world Vec3
---@return Vec3
function Camera:WorldToScreen(world) end

---Where a point of the world is in the picture: 0 to 1 across and up, and its distance, below 0 behind the camera.
---@param world Vec3
---@return Vec3
function Camera:WorldToViewport(world) end

---The root of an interface. It covers the screen and counts in its own units, of which the reference size fills the screen. Nothing below it has a place before somebody draws it or asks for one.
---@class Canvas: Component
---@overload fun(): Canvas
---@field Camera Camera The eye that sees the canvas from the front, one unit of the world for each of its own.
---@field MatchHeight number Whose units stay whole on a screen of another shape: 0 the width's, 1 the height's.
---@field PointerFilter (fun(arg: SceneObject): boolean)? Objects for which this says no let pointers through. A tutorial narrows the player's choice with it.
---@field ReferenceSize Vec2 The size of the screen in units, if it has this shape.
---@field ScaleFactor number Pixels of the screen in one unit.
---@field SortOrder integer Canvases of a higher order lie in front.
Canvas = {}

---@param source Component
function Canvas:CopyFrom(source) end

---Whether something on it fills the screen, so that nothing behind the canvas can be seen.
---@return boolean
function Canvas:CoversScreen() end

---Shows everything that can be seen, from back to front.
---@param painter any
function Canvas:Draw(painter) end

---Fills a list with the objects that stop a pointer at this place, the front one first.
---@param screen Vec2
---@param hits System.ObjectList
function Canvas:HitTestAll(screen, hits) end

---A place on the screen as a point of the world on the canvas.
---@param screen Vec2
---@return Vec3
function Canvas:ToWorld(screen) end

---Shows nothing of its object and what lies in it beyond its box.
---@class ClipArea: UiComponent
---@overload fun(): ClipArea
ClipArea = {}

---The time of the current frame.
---Frames count whole milliseconds, and the remainder carries over to the next one: at 60 frames a second they count 16, 17, 17 and so on. Whoever cuts a frame's seconds down to milliseconds therefore loses no time.
---@class Clock
---@field DeltaMs integer Milliseconds of this frame, scaled.
---@field DeltaTime number Seconds of this frame, scaled.
---@field FrameNumber int64 Number of the current frame, from 1 up; 0 before the first.
---@field Now number Scaled seconds since the start.
---@field NowMs int64 Scaled milliseconds since the start.
---@field RealDeltaMs integer Milliseconds of this frame, not scaled.
---@field RealDeltaTime number Seconds of this frame, not scaled.
---@field RealNow number True seconds since the start. With a steady pace this counts frames.
---@field RealNowMs int64 True milliseconds since the start.
---@field TimeScale number Speed of the scaled time, 0 to 100, from the next frame on. 0 stops scaled waits, tweens and animations.
Clock = {}

---Forgets the fraction of a millisecond that earlier frames left, so that what follows does not depend on how many there were.
function Clock.DropRemainder() end

---Milliseconds as seconds that give exactly these milliseconds again when multiplied by 1000 and cut off.
---@param ms integer
---@return number
function Clock.Seconds(ms) end

---A colour, each share from 0 to 1.
---@class Color
---@overload fun(R: number, G: number, B: number, A?: number): Color
---@field A number
---@field B number
---@field G number
---@field R number
---@field Transparent Color
---@field White Color
Color = {}

---A colour from its usual six hexadecimal digits.
---@param rgb integer
---@param alpha? number
---@return Color
function Color.FromRgb(rgb, alpha) end

---@param a Color
---@param b Color
---@param share number
---@return Color
function Color.Lerp(a, b, share) end

---The same colour with its opacity multiplied.
---@param alpha number
---@return Color
function Color:MultiplyAlpha(alpha) end

---Reads "#rgb", "#rrggbb", "#rrggbbaa" or a name of the palette.
---@param text string?
---@return boolean
---@return Color
function Color.TryParse(text) end

---A piece of behaviour on a scene object. Derived types override the events that they want.
---@class Component
---@field Enabled boolean
---@field EnabledInScene boolean Alive, enabled, and its object is active in the scene.
---@field IsAlive boolean False once it is destroyed.
---@field Object SceneObject The object that it sits on, for good.
Component = {}

---Takes over the settings of another component of its type, but no handlers: `Clone`.
---@param source Component
function Component:CopyFrom(source) end

---Removes it from its object at the end of the frame.
function Component:Destroy() end

---Removes it from its object at once.
function Component:DestroyNow() end

---Takes its settings from a scene file.
---@param settings any
function Component:Read(settings) end

---Runs steps over several frames, at once up to the first wait. The task ends with this component.
---@param steps any
---@return Coroutine
function Component:StartCoroutine(steps) end

---Ends all tasks that this component has started.
function Component:StopCoroutines() end

---What the scripted views read of the content: resources through the resource loader, and the few columns of tables that they show.
---The tables are there from the loading of a battle on. An unknown id gives nil.
---@class Content
Content = {}

---The loader is not to ask the resource server for what it misses: the whole game would wait for the answer.
function Content.DisableDownloads() end

---The role that stands at a passage and waits for the others; nil for nobody.
---@return int64?
function Content.FindRoleWaitingAtPortal() end

---The icons that a hero's buffs have now, each as the buff's id, its skill and their count.
---@param entityId integer
---@return integer[][]
function Content.GetBuffIcons(entityId) end

---The language key of a buff.
---@param buffId integer
---@return string?
function Content.GetBuffNameKey(buffId) end

---Names the tables that are loaded. A verification server judges only a result that was played with its own.
---@return string
function Content.GetConfigVersion() end

---The language key of something that is picked up.
---@param type DROP_TYPE|integer
---@param id integer
---@return string?
function Content.GetDropNameKey(type, id) end

---The greed that a depth of the endless battle adds; 0 below the last.
---@param depth integer
---@return integer
function Content.GetGreedForDepth(depth) end

---The grade of the chest for so much greed.
---@param greed integer
---@return integer
function Content.GetGreedGrade(greed) end

---What the server has put into the chest of a grade, each thing as its type, id and count.
---@param grade integer
---@return integer[][]
function Content.GetGreedRewards(grade) end

---The level that a set-up plays; 0 when there is no such set-up.
---@param setup string
---@return integer
function Content.GetLevelOfSetup(setup) end

---The role of this client's player, also while its hero is not on the field.
---@return int64
function Content.GetLocalRoleId() end

---The most greed that belongs to a grade; 0 for an unknown one.
---@param grade integer
---@return integer
function Content.GetMaxGreed(grade) end

---The name of a player of the battle that is being loaded.
---@param roleId int64|integer
---@return string?
function Content.GetPlayerName(roleId) end

---The values of a level's rank conditions, in their order.
---@param levelId integer
---@return integer[]
function Content.GetRankGoals(levelId) end

---The ms until the battle's time is over; nil when it has no limit.
---@return integer?
function Content.GetRemainingTime() end

---The language key of a skill.
---@param skillId integer
---@return string?
function Content.GetSkillNameKey(skillId) end

---The ms that the steps of the battle have taken. Unlike its own time they run on in a dialogue.
---@return integer
function Content.GetStepTime() end

---The time that the battle, or each of its rounds, may take, in ms.
---@return integer
function Content.GetTimeLimit() end

---Whether players fight each other in the battle.
---@return boolean
function Content.IsPvp() end

---@generic T
---@param path string
---@param type T
---@return Asset?
function Content.Load(path, type) end

---The icon that a hero's buff has.
---@param buffId integer
---@param skillId integer
---@return Sprite?
function Content.LoadBuffIcon(buffId, skillId) end

---@param icon string?
---@return Sprite?
function Content.LoadMechanismIcon(icon) end

---@param monsterId integer
---@return Sprite?
function Content.LoadMonsterIcon(monsterId) end

---@param skillId integer
---@return Sprite?
function Content.LoadSkillIcon(skillId) end

---Loads the tables ahead of the battle that needs them. Also calls back when they cannot be read: the entry into the battle tells that.
---@param callback fun()
function Content.LoadTables(callback) end

---Something that the player operates. One control at a time is chosen and gets the keyboard.
---@class Control: UiComponent
---@field FocusGained Signal
---@field FocusLost Signal
---@field Interactable boolean Off, it is shown faint and does not react.
Control = {}

---@param source Component
function Control:CopyFrom(source) end

function Control:Focus() end

---Steps that run over several frames.
---@class Coroutine
---@field Error any The exception that ended it.
---@field IsDone boolean It has ended: by itself, by `Stop`, with an error or with its component.
Coroutine = {}

---Ends it where it is.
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

---Lines in the world, for this frame only: what developers want to see. Without a viewer they cost nothing.
---@class DebugDraw
DebugDraw = {}

---@param centre Vec3
---@param size Vec3
---@param t Color
function DebugDraw.Box(centre, size, t) end

---@param a Vec3
---@param b Vec3
---@param t Color
function DebugDraw.Line(a, b, t) end

---@param centre Vec3
---@param radius number
---@param t Color
function DebugDraw.Sphere(centre, radius, t) end

---Panels and buttons of developers, drawn anew in each frame and only inside `OnDebugUi`. Places are given in pixels from the top left corner.
---@class DebugUi
DebugUi = {}

---@param r Rect
---@param text? string
function DebugUi.Box(r, text) end

---True in the frame in which it is let go.
---@param r Rect
---@param text string
---@return boolean
function DebugUi.Button(r, text) end

---@param r Rect
---@param text string
function DebugUi.Text(r, text) end

---One of several texts, chosen from a list that opens below it. The chosen one appears in the `Label` of its object.
---@class Dropdown: Control
---@overload fun(): Dropdown
---@field Changed any
---@field Opened Signal Its list has appeared.
---@field Options System.TextList
---@field SelectedIndex integer
Dropdown = {}

---@param source Component
function Dropdown:CopyFrom(source) end

---Chooses without telling anybody.
---@param index integer
function Dropdown:SetWithoutSignal(index) end

---A choice that tells when its list opens.
---@class DropdownExpand: Component
---@overload fun(): DropdownExpand
---@field Dropdown Dropdown
---@field onOpen (fun())?
DropdownExpand = {}

function DropdownExpand:Clear() end

---The course of a tween: at an even pace, slow at its start (In), at its end (Out) or at both.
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

---Something that flares up and fades, as its file describes it.
---@class Effect: Prefab
---@overload fun(): Effect
---@field IsLooping boolean
---@field LengthMs integer
Effect = {}

---Marks a model whose points effects and displays can hang at.
---@class EffectDot: Component
---@overload fun(): EffectDot
EffectDot = {}

---A point of a model, or the model itself for no name or "orign"; nil without the model or the point.
---@param model SceneObject?
---@param dot string?
---@return SceneObject?
function EffectDot.GetDotTrans(model, dot) end

---An effect that plays where its object is. Only its clock runs; what can be seen is computed from it for viewers.
---@class EffectInstance: Component
---@field Effect Effect?
---@field Ended Signal It has come to its end by itself.
---@field IsLooping boolean
---@field IsPlaying boolean
---@field LengthMs integer How long it lasts, or one round of it.
---@field Paused boolean
---@field QualityLevel integer Quality level: parts above it are left out.
---@field ScaleWithParents boolean Off, the size of the objects above does not count.
---@field Speed number
EffectInstance = {}

function EffectInstance:Restart() end

---Finds the named points of a weapon, at which its effects hang.
---@class EquipDot: Component
---@overload fun(): EquipDot
EquipDot = {}

---@param model SceneObject?
---@param dot string?
---@return SceneObject?
function EquipDot.GetDotTrans(model, dot) end

---Tells a script what pointers do on an object, through one callback for each thing that they can do.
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

---The listener of an object, which gets one if need be.
---@param obj SceneObject
---@return EventTriggerListener
function EventTriggerListener.Get(obj) end

---A list of groups, each of which a click on its head opens and closes. Clicks tell the number of the group.
---@class ExpandCircularScrollView: UICircularScrollView
---@overload fun(): ExpandCircularScrollView
ExpandCircularScrollView = {}

function ExpandCircularScrollView:Clear() end

---So many groups without members.
---With (counts, callBack): Shows the heads of the groups, all closed. The callback gets item, group and index, which is 0 for the head.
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

---A list in which one entry may have a row of details below it. That row shows the child "Tips" of its item, all others "Cell".
---@class ExpandTipsCircularScrollView: UICircularScrollView
---@overload fun(): ExpandTipsCircularScrollView
ExpandTipsCircularScrollView = {}

---@param count integer
---@param callBack (fun(arg1: SceneObject, arg2: integer))?
function ExpandTipsCircularScrollView:Init(count, callBack) end

---Opens the details of an entry. The one that is open, or a number that is none, closes them.
---@param index integer
function ExpandTipsCircularScrollView:ShowTips(index) end

---A fraction that is never reduced. Attribute values, rates, chances, scales and angles are kept in it, and its numerator and denominator go into the battle's checksum as text, so the form of a result counts, not only its value. Comparisons and operations with a whole number are exact. Operations between two fractions go through single-precision values of four decimals and come back over the larger denominator.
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
---@field integer integer The value cut off towards zero; 0 when the denominator is 0.
---@field longValue int64 The value cut off towards zero; 0 when the denominator is 0.
---@field mask_ int64
---@field nom int64
---@field one FFactor
---@field oneToHundred FFactor
---@field oneToHundredThousand FFactor
---@field oneToTenThousand FFactor
---@field pi FFactor
---@field roundInt integer The value rounded, halves away from zero.
---@field safeInteger integer As `integer`, but a value too large for 32 bits is logged and answered with the limit.
---@field single number The value to four decimals, as the operations between two fractions and the presentation see it.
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

---The larger; a when they are equal.
---@param a FFactor
---@param b FFactor
---@return FFactor
function FFactor.Max(a, b) end

---The smaller; b when they are equal.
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

---Halves both numbers until one of them is small, which keeps the value nearly the same.
function FFactor:strip() end

---@enum FRAMESYNC_MODE
FRAMESYNC_MODE = {
  None = 0,
  LocalTest = 1,
  LocalFrameSync = 2,
  ServerFrameSync = 3,
  RecordFrameSync = 4,
  VerifyFrameSync = 5,
}

---From where a `Image` fills up. Clock: the rest of a waiting time, which shrinks towards twelve.
---@enum FillDirection
FillDirection = {
  None = 0,
  Left = 1,
  Right = 2,
  Up = 3,
  Down = 4,
  Clock = 5,
}

---A list that comes to rest at whole pages, each as high as its box. Pages count from 1.
---@class FlipPageCircularScrollView: UICircularScrollView
---@overload fun(): FlipPageCircularScrollView
---@field Page integer
---@field onPageChange (fun(obj: integer))?
FlipPageCircularScrollView = {}

function FlipPageCircularScrollView:Clear() end

---@param count integer
---@param callBack (fun(arg1: SceneObject, arg2: integer))?
function FlipPageCircularScrollView:Init(count, callBack) end

---@param page integer
function FlipPageCircularScrollView:SetPage(page) end

---Keeps its box over a point of the world: displays of units, names of things that lie on the ground.
---@class FollowTarget: UiComponent
---@overload fun(): FollowTarget
---@field Camera Camera? Who looks at the point; nil is the main camera.
---@field Offset Vec3 From the target, in the world.
---@field Target SceneObject?
FollowTarget = {}

---@param source Component
function FollowTarget:CopyFrom(source) end

---Sits beside a canvas, and during a tutorial lets pointers meet only what the guide offers.
---@class GameGraphicRaycaster: Component
---@overload fun(): GameGraphicRaycaster
---@field IsGuideFilter boolean
GameGraphicRaycaster = {}

---The application object of the game: it leads from the first frame to "Main.Start", and serves the scripts from then on.
---@class GameMain: Component
---@overload fun(): GameMain
---@overload fun(): GameMain
---@field HasBridge boolean False where Lua runs battle scripts only: then nothing is built for the bridge.
---@field Instance GameMain?
---@field Launch Launch
GameMain = {}

---The caller binds it.
---@return LuaBehaviour
function GameMain:AddLuaBehaviour() end

---Compares every table of the database with its JSON source, one in a frame.
function GameMain:CheckBattleDB() end

function GameMain:ClearBattleConfig() end

function GameMain:EndLateUpdate() end

---Tells whether something can be read from an address, packaged files included.
---@param path string
---@param existCallBack (fun(obj: boolean))?
function GameMain:ExistInAndroid(path, existCallBack) end

---Lua has loaded the configuration of the verification server.
function GameMain:FinishLoadConfig() end

---The current Lua state; nil between two of them.
---@return any
function GameMain:GetLua() end

---@param name string
---@return LuaBehaviour?
function GameMain:GetLuaBehaviour(name) end

---@return integer
function GameMain:GetNotchHeight() end

---@param callBack (fun())?
function GameMain:InitBattleConfig(callBack) end

---Loads the tables and logs how much memory they take.
---@param isMessagePack boolean Leave the rows in the database until they are asked for.
function GameMain:InitBattleConfigTest(isMessagePack) end

---@return boolean
function GameMain:IsNetworkConnect() end

---Loads an asset bundle from an address; hands over nil when there is none.
---@param path string
---@param onLoadFinished (fun(obj: AssetPack))?
---@param fileCompress boolean
function GameMain:LoadAssetBundleCor(path, onLoadFinished, fileCompress) end

---@param oaidStr string?
function GameMain:OnGetAdvertisingId(oaidStr) end

function GameMain:QuitGame() end

---@param name string
function GameMain:RemoveLuaBehavious(name) end

---Asks for nothing: a platform that has an identifier hands it to `OnGetAdvertisingId` by itself.
function GameMain:ReqAdvertisingId() end

---Tells the scripts of damaged resources in the next frame, since what has asked for one is still at work.
function GameMain:RequestRepair() end

---Begins anew with fresh bundles, single instances and scripts. A call while that is going on does nothing.
function GameMain:RestartGameMain() end

---The scripts' way to the channel (account, payment, exit), to voice chat and to facts about the device.
---@class GameSdkManager
---@field Inited boolean
---@field Logined boolean A logout inside the channel leaves it set, until the scripts answer with `LogoutSDK`.
---@field TolvoIMInited boolean
---@field TolvoIMLogined boolean
---@field TolvoTalkInited boolean
GameSdkManager = {}

---@param groupKey string
---@return boolean
function GameSdkManager.AddChatGroup(groupKey) end

---@return integer
function GameSdkManager.Age() end

---No channel wants to know.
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

---The machine in one line, for reports.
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

---1 in a local network, 2 through a carrier, 0 without a network.
---@return integer
function GameSdkManager.GetNetworkType() end

---Empty before the first login, whatever the default.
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
---@param properties any A map or a table.
function GameSdkManager.HttpDataAnalyses(eventName, properties) end

---@param initCallBack (fun(obj: boolean))?
function GameSdkManager.Init(initCallBack) end

---Has no effect.
---@param key string
---@param secret string
function GameSdkManager.InitTolvimClient(key, secret) end

---An empty key or secret stands for that of the build.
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

---@param isSDKCallback boolean The channel has told of the logout, and need not be asked for another.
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

---Neither pays nor answers: this channel needs the role.
---With (payProperties, roleInfo, purchaseCallback): The one overload that pays. A payment that the player calls off gets no answer.
---With (playerId, orderId, produceId, produceName, producePrice, priceUnit, attach, noticeUrl, purchaseCallback): Answers success WITHOUT CHARGING anything. Never hand out goods on its word.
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

---Shows the channel's exit dialog, which ends the application by itself; without one the callback gets false.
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

---With (eventID, eventValue, eventDesc): Hands the events that scripts know on to them.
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
---@param status boolean True listens.
function GameSdkManager.TolvoSetListenOtherVoice(uId, status) end

---@param status boolean True mutes.
function GameSdkManager.TolvoSetMicStatus(status) end

---@param uId string
---@param status boolean True mutes.
function GameSdkManager.TolvoSetOtherMicStatus(uId, status) end

---@param status boolean True mutes.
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

---A counter that grows up to its maximum and shrinks down to its minimum.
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

---Heeds no bound.
---@param v integer
function GameStatistics:Set(v) end

---What the system and the Lua scripts both need: digests, encodings and texts here; folders, clocks, screen and configuration in the other files.
---@class GameUtil
---@field ASSETBUNDLE_LOAD boolean
---@field AnalysisTagDic any Start and cost in seconds of what is measured, by tag.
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
---@field ServerAddress string The game server as "host:port": the local one, unless the command line names another.
---@field UNIT_EXTENSION_LOG boolean
---@field isDownloadFinish boolean No late resources are being downloaded.
---@field m_GraphicRaycasterHitList System.ObjectList What the last `GraphicRaycaster` hit, the front one first.
GameUtil = {}

---The offsets of a camera shake, each roughly opposite the one before; the last is zero.
---@param duration number Seconds.
---@param strength Vec3 How far it goes along each axis.
---@param vibrato? integer Offsets in a second.
---@param randomness? number Degrees by which they stray.
---@param fadeOut? boolean They grow smaller.
---@return Vec3[]
function GameUtil.CaculateShakeKeys(duration, strength, vibrato, randomness, fadeOut) end

---Reads the load-mode file and, in database mode, unpacks the database. Comes before the configuration is loaded.
function GameUtil.CheckBattleConfig() end

---Our scenes are lit as they are drawn, so there is no baked light to remove.
function GameUtil.ClearSceneLightmap() end

---Copies a packaged file to the same place below the writable folder.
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

---Inflates data that begins with the coder's properties and the size of the result.
---@param bytes string
---@return string
---@return string
function GameUtil.DeCompressBytesLZMA(bytes) end

---Destroys the clips that were put over an object's own; a set from the content stays.
---@param obj SceneObject?
function GameUtil.DestroyAniController(obj) end

---Takes all callbacks off a part of the interface, and destroys it if asked.
---@param obj SceneObject?
---@param isDestroy boolean
function GameUtil.DestroyUIObj(obj, isDestroy) end

---Measures the way to a battle server "host:port" in milliseconds. -1: no address, -2: no host with a port.
---@param addr string?
---@param callBack fun(obj: integer)
function GameUtil.DetectBattleNetwork(addr, callBack) end

---Fills in the placeholders of a text. One that cannot be filled stays as it is.
---@param locallan string
---@param ... any
---@return string
function GameUtil.FormatLanguageText(locallan, ...) end

---Frees assets that nobody uses, then memory.
function GameUtil.GCCollect() end

---The resources packaged with the application.
---@return string
function GameUtil.GetAppContentResPath() end

---@return string
function GameUtil.GetBattleLogPath() end

---@param str string
---@return string
function GameUtil.GetBytes(str) end

---Pixels of the screen in one unit of the interface.
---@return number
function GameUtil.GetCanvasScalerFactor() end

---@return number
function GameUtil.GetCanvasScalerMatch() end

---@return string
function GameUtil.GetConfigVersion() end

---Seconds since 1970, rounded.
---@return integer
function GameUtil.GetCurrentTimeStamp() end

---Whole seconds since 1970, by local time.
---@return integer
function GameUtil.GetCurrentTimeUnix() end

---A whole file as text; nil when there is none.
---@param path string
---@return string?
function GameUtil.GetFileString(path) end

---@return System.ObjectList
function GameUtil.GetGraphicRaycasterHitList() end

---What the link under the pointer names; empty when there is none.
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

---Milliseconds since 1970.
---@return int64
function GameUtil.GetMsTimestamp() end

---@param bit integer
---@return integer
function GameUtil.GetNeg(bit) end

---@return string
function GameUtil.GetRecordLogPath() end

---@return string
function GameUtil.GetRecordPath() end

---Where downloaded resources live.
---@return string
function GameUtil.GetRuntimeResPath() end

---How far the silent patch has got.
---@return ResourcesUpdater.SilentState
function GameUtil.GetSilentState() end

---MD5 of the UTF-8 bytes as 32 lower-case digits. Checksums, bundle names and version lists rely on this form.
---@param str string
---@return string
function GameUtil.GetStrMd5(str) end

---The same, as a location inside the application package. The flag changes nothing.
---@param filePrefix? boolean
---@return string
function GameUtil.GetStreamingLoadUrl(filePrefix) end

---A type by its name; our own need no namespace. Another module is loaded when the name begins with it.
---@param typeDefine string?
---@return table?
function GameUtil.GetType(typeDefine) end

---@param viewPoint Vec2 0 to 1 across and up the screen.
---@return Vec2
function GameUtil.GetViewPointPos(viewPoint) end

---@param raycaster Component A canvas, or another component on its object.
---@param data Pointer The pointer below which it looks.
function GameUtil.GraphicRaycaster(raycaster, data) end

---@return boolean
function GameUtil.HasDownloadFinish() end

---Only what matches a pattern remains.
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

---@param data any What is written.
---@param format integer 0 compact, 1 indented.
---@return string
function GameUtil.JsonConvertSerializeObject(data, format) end

---@generic T
---@param content string
---@param type T
---@return any
function GameUtil.JsonConvertToObj(content, type) end

---Compact JSON. What leads back into an object being written is left out.
---@param data any
---@return string
function GameUtil.JsonConvertToString(data) end

---Stops the tweens of a target where they are.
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

---Plays a packaged film on an object.
---@param video string
---@param loop boolean
---@param volume number
---@param playerTrans SceneObject
function GameUtil.PlayVideo(video, loop, volume, playerTrans) end

function GameUtil.QuitApplication() end

---A whole file as text without leading white space.
---@param filePath string
---@return string
function GameUtil.ReadFile(filePath) end

---Writes a text with a byte-order mark.
---@param data string
---@param path string
function GameUtil.SaveFile(data, path) end

---Switches the engine's own log.
---@param enable boolean
function GameUtil.SetDebugLogEnable(enable) end

---@param isDownloading boolean
function GameUtil.SetDownloadState(isDownloading) end

---Switches the game log, and remembers it for the next start.
---@param isLogEnable boolean
function GameUtil.SetGameLogEnable(isLogEnable) end

---Switches the finishing of the main camera's picture; only the high quality has the vignette.
---@param enabled boolean
---@param isHigh boolean
function GameUtil.SetHighPostQuality(enabled, isHigh) end

---Lets only the areas of one layer finish a camera's picture.
---@param layer PostProcessing?
---@param name string
function GameUtil.SetPostProcessLayer(layer, name) end

---Has no effect: the log of a record lies in its usual place.
---@param path string?
function GameUtil.SetRecordLogFullPath(path) end

---Logs all tags, the most expensive first.
function GameUtil.SortTimeAnalysis() end

---@param tag string
function GameUtil.StartTimeAnalysis(tag) end

---What has passed since the start of a tag. It may be asked again.
---@param tag string
---@param isLog boolean
---@return string
function GameUtil.StopTimeAnalysis(tag, isLog) end

---The texts of a Lua table's keys and values.
---@param table table
---@return System.TextMap
function GameUtil.TableToDict(table) end

---Seconds as a time of day; whole days are left out.
---@param value integer
---@param format? string
---@return string
function GameUtil.TimeParse(value, format) end

---The description that an enumeration member carries, else its name.
---@param enumeration any
---@return string
function GameUtil.ToDescription(enumeration) end

---Lua on the verification server has loaded its configuration.
function GameUtil.VerifyServerConfigLoadFinish() end

---@overload fun(mainCamera: Camera, pos: Vec3): Vec2
---@param pos Vec3
---@return Vec2
function GameUtil.WorldPositionToUI(pos) end

---Where the battle camera shows a point; zero without one.
---@param canvasPosition Vec3
---@return Vec3
function GameUtil.WorldToScreenPoint(canvasPosition) end

---Unpacks the packaged database into the writable folder. Without one, every table loads from JSON.
function GameUtil.WriteDbFiles() end

---Scripts call this in an editor, where there is nothing to unpack: tables are read from their sources.
function GameUtil.WriteEditorDbFiles() end

---@enum HUD_TYPE
HUD_TYPE = {
  HP = 0,
  SkillSing = 1,
  SkillCharge = 2,
  SkillSpell = 3,
  WarnCharge = 4,
  WarnExMark = 5,
  Word = 6,
  Name = 7,
  Title = 8,
  Transform = 9,
  Reconnect = 10,
  Buff = 11,
  Bubblet = 12,
  BuffIcon = 13,
  Countdown = 14,
  Tip = 15,
  CircleCountdown = 16,
  StatusWarn = 17,
  BuffCount = 18,
  TextCountdown = 19,
  Energy = 20,
}

---Requests to servers. The addresses of `FileLocations` work as well.
---@class Http
Http = {}

---The address of a file below a root, whatever characters its path holds.
---@param root string?
---@param path string
---@return string
function Http.Address(root, path) end

---Downloads a file while the caller waits. The file appears only when all of it is there; its folder is made.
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

---@param address string Where it goes.
---@param body string What is sent.
---@param type string The media type of the body, such as "application/json".
---@return HttpRequest
function Http.Post(address, body, type) end

---One request and its answer. It starts with `Send` or when a task waits for it. The answer is complete when `IsDone` turns true, at the start of a frame.
---@class HttpRequest
---@field Bytes string The body; empty until `IsDone`, or when it went into a file.
---@field Error string Why it failed; empty when all went well. An answer of status 400 and above is a failure.
---@field IsDone boolean
---@field IsStorageError boolean It failed because the file of `AppendTo` could not be written.
---@field ReceivedBytes int64 Bytes of the body that have arrived so far.
---@field Status integer The status of the answer; 0 when there was none.
---@field Text string The body as UTF-8.
HttpRequest = {}

---Ends it with an error.
function HttpRequest:Abort() end

---Puts the body into a file instead of memory. An answer to `Range` (status 206) continues the file, a whole one (200) starts it over, and any other leaves it alone.
---@param path string
---@return HttpRequest
function HttpRequest:AppendTo(path) end

---Aborts it if it still runs, and lets go of the answer.
function HttpRequest:Dispose() end

---A header of the answer.
---@param name string
---@return string?
function HttpRequest:Header(name) end

---Asks only for what lies behind the first `from` bytes, up to and with the byte `last`.
---@param from int64|integer
---@param last? int64|integer
---@return HttpRequest
function HttpRequest:Range(from, last) end

function HttpRequest:Send() end

---A server that sends nothing for so many seconds has gone; 30 unless told otherwise.
---@param seconds number
---@return HttpRequest
function HttpRequest:SetIdleTimeout(seconds) end

---Breaks an answer off that has more bytes, which is an error.
---@param bytes int64|integer
---@return HttpRequest
function HttpRequest:SetMaxBytes(bytes) end

---Gives up after so many seconds.
---@param seconds number
---@return HttpRequest
function HttpRequest:SetTimeout(seconds) end

---A sprite or a plain shape that covers its box, whole or up to some amount.
---@class Image: UiComponent
---@overload fun(): Image
---@field BlocksPointers boolean Keeps pointers from what lies behind it.
---@field BottomColor Color? The colour at the bottom, when it differs from `Color` at the top.
---@field Color Color Multiplies the sprite.
---@field FillAmount number How much of the bar is filled, 0 to 1.
---@field FillDirection FillDirection
---@field IsEllipse boolean An ellipse instead of a rectangle; pointers meet only that.
---@field LineWidth number Above 0 only a line of this width along the edge of a plain shape is drawn.
---@field LossColor Color? What the bar loses stays in this colour for half a second and then follows.
---@field Skew number How far the top is pushed to the right, as a share of the height.
---@field Sprite Sprite? Null draws a plain shape.
Image = {}

---@param source Component
function Image:CopyFrom(source) end

---Fills it up to there without showing what was lost.
---@param amount number
function Image:SetFillImmediately(amount) end

---What the player does on keyboard, mouse and touch screen, as of this frame.
---@class Input
---@field Pointers List<Pointer> The mouse first, then the fingers on the screen, those that were lifted in this frame too.
---@field Script any The script that feeds input besides the devices.
---@field TypedText string Text typed in this frame.
---@field WheelDelta Vec2 Notches that the mouse wheel turned in this frame, y up.
Input = {}

---@param key Key|integer
---@return boolean
function Input.IsKeyDown(key) end

---The key went down in this frame. It may go up in the same frame: ask for down first.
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

---Where the player's commands meet the handlers of its hero, and where keys are watched for those who ask.
---@class InputManager: Component
---@overload fun(): InputManager
---@field Active boolean Whether commands reach the battle. Setting it, to either value, cancels the keys that are held.
---@field GuideInteractiveObj SceneObject?
---@field GuideJumpBtn SceneObject?
---@field Instance InputManager
---@field LONG_PRESS_THRESHOLD number Seconds after which a held key counts as pressed long.
InputManager = {}

---@param cmd InputCmd|integer
---@param action fun(status: InputStatus, data: integer, args: any[])
function InputManager:AddBattleOnKeyEvent(cmd, action) end

---Lets a handler hear one key, hot or not, also while commands do not reach the battle.
---@param key Key|integer
---@param action fun(status: InputStatus, data: integer, args: any[])
function InputManager:AddOnKeyCode(key, action) end

---@param go SceneObject?
---@return boolean
function InputManager:CheckGuideInteractive(go) end

---Cancels the keys that are held: their release will not be told.
function InputManager:ClearDownCache() end

function InputManager:ClearGuideFilterObj() end

function InputManager:Dispose() end

---Hands a command to its handlers. One that is added meanwhile hears it too; one that leaves makes the next miss it.
---@param cmd InputCmd|integer
---@param status InputStatus|integer
---@param angle integer
---@param ... any
function InputManager:DoBattleInputCmd(cmd, status, angle, ...) end

---Takes the hot keys from a list of { keyboardKey, type }; an empty list leaves them as they are. A key keeps its first command.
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

---Distances to the four edges of a parent; an edge without a number is free.
---@class Insets
---@overload fun(all: number): Insets
---@overload fun(Left: number?, Bottom: number?, Right: number?, Top: number?): Insets
---@field Bottom number?
---@field Left number?
---@field Right number?
---@field Top number?
Insets = {}

---Decides which copy of a resource file serves: the downloaded one, or that of the package. Either must be the one that the local version list names, since a battle from any other would go its own way in silence. If neither is, the packaged one serves the title and the update, and nothing is played until that has fetched the right one. Sounds and pictures decide nothing, and are not waited for.
---@class InstalledFiles
---@field IsDamaged boolean A file was found damaged, and neither an update nor a restart has come since.
InstalledFiles = {}

---Where to read a file, by its path below either root; nil when that is no path. There need not be a file.
---@param file string
---@return string?
function InstalledFiles.Locate(file) end

---Drops all downloads: the game is as it was shipped. False when the disk refuses.
---@return boolean
function InstalledFiles.Restore() end

---A joystick on the screen, worked with a finger, the mouse or four keys. Its child "Knob" follows the push, and of its children "Up", "Left", "Down" and "Right" those light up that point the same way.
---@class Joystick: UiComponent
---@overload fun(): Joystick
---@field Began any
---@field Ended any
---@field Keys string Four letters for up, left, down and right, such as "WASD".
---@field Moved any
---@field Radius number A push this far from the middle is a full one.
---@field Value Vec2 The push: x right, y up, at most 1 long.
Joystick = {}

---Four more keys that work it.
---@param up Key|integer
---@param left Key|integer
---@param down Key|integer
---@param right Key|integer
function Joystick:AddKeys(up, left, down, right) end

---@param source Component
function Joystick:CopyFrom(source) end

---A label that counts to a number, in real time.
---@class JumpingNumberTextComponent: Component
---@overload fun(): JumpingNumberTextComponent
JumpingNumberTextComponent = {}

---@param from int64|integer
---@param to int64|integer
---@param seconds number
function JumpingNumberTextComponent:Change(from, to, seconds) end

---The keys of a keyboard. Keys that print have the code of their character.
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
  BattleLoading = 1,
  BattleLoaded = 2,
  Skill_CDEnter = 3,
  Skill_CDFinish = 4,
  Skill_UpdatePhase = 5,
  Skill_SetForbidTime = 6,
  UpdateSkillActionComboPhase = 7,
  Skill_ShowQte = 8,
  ManualBreakTip = 9,
  Skill_CDUpdate = 10,
  HP_Changer = 11,
  OpenTreasureBoxBreak = 12,
  RefreshMiniMap = 13,
  Skill_UpdateJoystick = 14,
  HeroDead = 15,
  HeroRebirth = 16,
  PlayerLevelBattle = 17,
  ActorBreakFreer = 18,
  ActorBeGrabbed = 19,
  UnitDead = 20,
  ActorEndCreate = 21,
  FinishFreeSkill = 22,
  StartFreeSkill = 23,
  UnitAddBuff = 24,
  UnitRemoveBuff = 25,
  BattleChaosValueChange = 26,
  BattleChaoEnterState = 27,
}

---A text. It knows the marks <color=…>, <size=…>, <b> and <link=…> with their ends; others are shown as written.
---@class Label: UiComponent
---@overload fun(): Label
---@field Alignment Vec2 Where the text stands in its box: (0, 0) bottom left, (1, 1) top right.
---@field BottomColor Color?
---@field Color Color
---@field Indent number What stays free to the left and right of it.
---@field IsPlainText boolean Marks are shown as written: for texts that players type.
---@field OutlineColor Color
---@field OutlineWidth number Width of the line around the letters.
---@field PreferredSize Vec2 The size that the whole text takes.
---@field Size number Height of the type.
---@field Text string
---@field Typeface Typeface
---@field Wrap boolean Breaks lines that are longer than the box.
Label = {}

---@param source Component
function Label:CopyFrom(source) end

---What a link names at this place of the screen; nil when there is none.
---@param screen Vec2
---@return string?
function Label:LinkAt(screen) end

---What the command line asks of the scripts, and the line by which they answer it.
---@class Launch
---@field Battle string? The match token of the battle to begin with; nil for the title.
---@field InterruptedBattle string? The battle that a repair has interrupted. The scripts that follow it after the restart go back to it.
---@field IsAuto boolean The hero fights by itself, and the scripts answer in the player's place.
---@field IsEditor boolean The battle editor is wanted.
---@field IsHeadless boolean
---@field Outcome string? The server's verdict on the battle: "Win", "Failure", "GiveUp" or "Tie". Null before there is one.
---@field RepairCount integer How often the game has begun anew with repaired files.
---@field UpdateAddress string The root of the resource server, without a slash at its end. Empty when there is none, and for a checkout, which takes no updates.
Launch = {}

---Prints how the battle ended. It has a checksum only while sync checking is on.
function Launch:PrintResult() end

---What the player sees from the first frame until the scripts show something of their own.
---@class LauncherUI: Component
---@overload fun(): LauncherUI
---@field Instance LauncherUI? Asking shows it, also after it was destroyed. Null when the content has no such view.
LauncherUI = {}

---Takes the whole view away.
function LauncherUI:Destroy() end

---@param callback (fun())?
function LauncherUI:Show(callback) end

---The 32 layers of objects, by name. Cameras choose by them what they see.
---@class Layers
Layers = {}

---The number of a layer. A new name takes the next free one.
---@param name string
---@return integer
function Layers.GetIndex(name) end

---One bit for each of the layers.
---@param ... any
---@return integer
function Layers.GetMask(...) end

---The name of a layer; empty when it has none.
---@param number integer
---@return string
function Layers.GetName(number) end

---Place and size of an interface object, in units of its `Canvas`, y up. The place and rotation of the object itself come on top: tweens and clips move it from where it belongs.
---@class LayoutBox: Component
---@overload fun(): LayoutBox
---@field Anchor Vec2 The point of the parent that holds it: (0, 0) bottom left, (1, 1) top right.
---@field Auto number As a part of `Size`: as large as what is in it.
---@field Insets Insets? Distances to the parent's edges. A side without one is free, then `Size` decides.
---@field Offset Vec2
---@field Pivot Vec2 Its own point that sits there, and around which it turns. Without a choice the same.
---@field ScreenRect Rect The upright rectangle that it covers, in pixels of the screen.
---@field Size Vec2
LayoutBox = {}

---@param source Component
function LayoutBox:CopyFrom(source) end

---Its corners in the world: bottom left, top left, top right, bottom right.
---@param four Vec3[]
function LayoutBox:GetWorldCorners(four) end

---An interface layout: objects with their places and what they show and do.
---An object may "use" another layout; then its own keys change the top object of that, and its children those of the same name, so that a bar or a button is written once and coloured where it stands. The keys of an object: `place: pin, own, at, size (nil: as large as the content), fill; turn, scale, layer, offpictures: sprite, color (one, or top and bottom), round, slant, line, bar and amount, lost, touchable; figuretexts: text, font, face, align, indent, outline, edge, wrap; color, when nothing else on the object takes itcontrols: button, key; toggle, group; slider, whole; choice; field, most; touch; stick, keys; usableareas: row, column or grid with their gap, inside; scroll; rows, columns; clip; alphaand add, use, children`
---@class LayoutFile: Prefab
LayoutFile = {}

---How a player has done by one rank condition of the level.
---@class LevelScoreRank
---@overload fun(): LevelScoreRank
---@field isSuccess boolean
---@field rankType integer
---@field rankValue int64
LevelScoreRank = {}

---Tells a script which link of its label the player taps.
---@class LinkTextListener: Component
---@overload fun(): LinkTextListener
---@field onLinkClick (fun(linkId: string))?
LinkTextListener = {}

function LinkTextListener:Clear() end

---Sends analytics events through the channel, each a name and a flat JSON object. The parameters' names are the members' names.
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

---All its values are texts, and most empty ones are left out.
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
---@param eventParams string A JSON object.
function LogReportManager.UploadNode(eventName, eventParams) end

---Reports the first exception of a run to the log server that Lua has named.
---@class LoggerMono: Component
---@overload fun(): LoggerMono
---@field Instance LoggerMono
LoggerMono = {}

function LoggerMono:Dispose() end

---Sends one record. Nobody waits for the answer.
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

---A component that hands its events on to the functions of a Lua table.
---@class LuaBehaviour: Component
---@overload fun(): LuaBehaviour
---@field TableName string?
LuaBehaviour = {}

---Only the first table hears "Awake" and "OnEnable" from here.
---@param luaTable table?
---@param name string?
function LuaBehaviour:Bind(luaTable, name) end

---Lets go of the table and of all functions but the one for the end of the application.
function LuaBehaviour:DisposeFuncs() end

---The tables that the scripts have registered by name, so that the system can call their functions.
---@class LuaFunctionCaller
---@overload fun(): LuaFunctionCaller
---@overload fun(): LuaFunctionCaller
---@field Instance LuaFunctionCaller
LuaFunctionCaller = {}

---Calls a function of a registered table; that there is none is logged.
---@overload fun(self: LuaFunctionCaller, name: string, funcName: string, objects: any[]?)
---@param name string
---@param funcName string
---@param ... any
function LuaFunctionCaller:CallLuaFunction(name, funcName, ...) end

function LuaFunctionCaller:Clear() end

---@param name string
---@return table?
function LuaFunctionCaller:GetLuaTable(name) end

---The first table of a name stays.
---@param name string
---@param caller table
function LuaFunctionCaller:RegisterCaller(name, caller) end

---@param name string
function LuaFunctionCaller:UnRegisterCaller(name) end

---Lets scripts act in every frame and wait across frames. They know it as the global "Frames"; it goes with their state.
---@class LuaLooper: Component
---@overload fun(): LuaLooper
---@field FixedUpdate Signal
---@field LateUpdate Signal
---@field Update Signal
LuaLooper = {}

---Runs a function as a task, at once up to its first wait. It waits by yielding a `Wait`, or nothing for one frame.
---@param body function
---@return Coroutine
function LuaLooper:Run(body) end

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

---Groups of sounds with named volume controls in decibels. A group lies in another one as its path says, and the volume of each works on all that lies in it.
---@class Mixer: Asset
---@field Silence number At this many decibels and below nothing is heard.
Mixer = {}

---The decibels of a control; nil when there is none of this name.
---@param parameter string
---@return number?
function Mixer:Get(parameter) end

---The group at a path such as "Master/Sound/UI".
---@param path string
---@return MixerGroup?
function Mixer:Group(path) end

---@param parameter string
---@param decibels number
---@return boolean
function Mixer:Set(parameter, decibels) end

---A group of a `Mixer`.
---@class MixerGroup
---@field Path string
MixerGroup = {}

---What can be painted over a model: a colour with its strength in alpha, or an amount in alpha alone.
---Through is the colour in which it shows where a giant hides it.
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

---A model that stands where its object is. Its bind points are child objects and follow their joints.
---@class ModelInstance: Component
---@field Height number Metres from the floor to the top of its head.
---@field Visible boolean
ModelInstance = {}

---The bind point of this name, where it is now; nil when the model has none.
---@param name string
---@return SceneObject?
function ModelInstance:GetBindPoint(name) end

---@param what ModelEffect|integer
---@return Color
function ModelInstance:GetEffect(what) end

---@param what ModelEffect|integer
---@param value Color
function ModelInstance:SetEffect(what, value) end

---Where a server listens.
---@class NetAddress
---@field ip string?
---@field port integer
---@field url string? Carried for scripts; no link reads it.
NetAddress = {}

---Splits "host:port"; nil when these are not two parts. A port that is no number from 1 to 65535 becomes 0.
---@param text string?
---@return NetAddress?
function NetAddress.Parse(text) end

---@return boolean
function NetAddress:Valid() end

---A fixed area of bytes, filled from its beginning.
---@class NetBuffer
---@overload fun(): NetBuffer
---@overload fun(size: integer): NetBuffer
---@field DafultSize integer
---@field HeaderSize integer The length that stands before each frame: little-endian, and without itself.
---@field Size integer
---@field m_Buffer string
---@field m_PosIndex integer How many bytes are filled.
NetBuffer = {}

function NetBuffer:Clear() end

---Cuts a stream of bytes into frames, each behind its length, and tells its listeners of them and of the state of the link.
---Everything happens in `Update`, on the main thread. A listener may close the link or connect it again.
---@class NetChannel
---@field Name string
---@field NetworkReceiveEvent (fun(body: string))? The listener of the scripts; it hears each frame first.
---@field NetworkReceiveToCS (fun(body: string))?
---@field NetworkStatusEvent (fun(status: NetStatus))?
NetChannel = {}

---Begins to connect; the outcome arrives as a status.
---@param host string?
---@param port integer
function NetChannel:ConnectToServer(host, port) end

---Closes the link from this side, without a status.
function NetChannel:Disconnect() end

function NetChannel:Dispose() end

function NetChannel:ExitGame() end

---@return boolean
function NetChannel:IsConnected() end

function NetChannel:KickOut() end

function NetChannel:OnPauseBackground() end

function NetChannel:OnResumeBackground() end

function NetChannel:ReConnectToServer() end

---Sends one frame. Without a connection it vanishes.
---With (sendBuffer, size): Writes bytes that are framed already.
---@overload fun(self: NetChannel, sendBuffer: string, size: integer)
---@param body string?
function NetChannel:Send(body) end

---Delivers at most one status, then every whole frame.
function NetChannel:Update() end

---A TCP link whose socket never blocks and is polled once a frame, so that a reply is there in the frame in which it came.
---@class NetLink: NetChannel
---@overload fun(buffSize: integer): NetLink
---@overload fun(name: string, buffSize: integer): NetLink
NetLink = {}

---@param host string?
---@param port integer
function NetLink:ConnectToServer(host, port) end

function NetLink:Disconnect() end

function NetLink:ExitGame() end

function NetLink:ReConnectToServer() end

---@param sendBuffer string
---@param size integer
function NetLink:Send(sendBuffer, size) end

function NetLink:Update() end

---Knows all TCP links by name and updates them once a frame.
---@class NetLinkManager: Component
---@overload fun(): NetLinkManager
---@field Instance NetLinkManager
---@field LINK_BATTLE string
---@field LINK_VERTIFY string
---@field VerifyBufferSize integer No job of a verification server can be larger than the buffer of its link.
NetLinkManager = {}

---The link of that name; one that exists keeps its buffers.
---@param linkName string
---@param buffSize integer
---@return NetLink
function NetLinkManager:Create(linkName, buffSize) end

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

---How the machine reaches the network.
---@enum NetworkType
NetworkType = {
  None = 0,
  Cellular = 1,
  Local = 2,
}

---Everything that a battle script may ask and do. Each public member is a function of the global table of this name.
---Units are named by entity id. One that is unknown, of another kind, or without the attributes that a member needs, counts as missing: then nothing happens and the answer is 0, false or an empty list, unless the member names another. The same holds without a battle. Positions and distances are in position units, ten-thousandths of a world unit; times are in ms, and rates in thousandths, unless a member says otherwise. Skills go by their initial id, which all levels of one share. HP comes in two scales: stored HP is what units have, and shown HP, as in the numbers over a unit, is that times `GetUnitHpRateInt`.
---@class PandoraSystem
PandoraSystem = {}

---The buffs of a `BUFF_TYPE` that this actor gives from now on deal so many per cent more.
---@param unitId integer
---@param buffType integer
---@param extraValue integer
function PandoraSystem.AddBuffCasterExtraDamage(unitId, buffType, extraValue) end

---Gives the owner a buff in the caster's name. A region casts in its master's; one of a level has none, so there name the owner itself. BuffSkillId is the skill that gives it, or 0. Answers the buff's hash, or 0 when it was refused or only made another stronger or longer. An owner that is gone is logged as an error.
---@param ownerId integer
---@param casterId integer
---@param buffId integer
---@param buffSkillId integer
---@param args any[]?
---@return integer
function PandoraSystem.AddBuffWithUnit(ownerId, casterId, buffId, buffSkillId, args) end

---Adds stored HP to the damage that the attacker's next hit on this victim deals.
---@param attacker integer
---@param victim integer
---@param damageValue int64|integer
function PandoraSystem.AddExtraDamage(attacker, victim, damageValue) end

---The same as `AddExtraDamage`, scaled by how far an attack of `BATTLE_ELEMENT_ATTR` exceeds the victim's defence against it. A maxDamageValue above 0 limits that lead.
---@param attackerId integer
---@param victimId integer
---@param elementType integer
---@param damageValue int64|integer
---@param maxDamageValue int64|integer
function PandoraSystem.AddExtraElementDamage(attackerId, victimId, elementType, damageValue, maxDamageValue) end

---Lets a hero's skills of a script type, or of any for 0, take so many items more, if it has them; they are cast without them too. The range is that of the hero's levels at which its job learns them. A second call for an item changes nothing.
---@param unitId integer
---@param skillPandoraType integer
---@param levelMin integer
---@param levelMax integer
---@param itemId integer
---@param num integer
function PandoraSystem.AddHeroSkillExtraItemCost(unitId, skillPandoraType, levelMin, levelMax, itemId, num) end

---Lets an actor hear an event of the whole battle. FinishFreeSkill, StartFreeSkill, UnitAddBuff, UnitRemoveBuff and HeroDead reach its own listeners only after this. UnitDead and ActorEndCreate always do, and no other ever does.
---@param entityId integer
---@param eventType LOGICEVENT_TYPE|integer
function PandoraSystem.AddLogicEvent(entityId, eventType) end

---Puts one more mark on an actor, unless the caster's last one came less than cdTime ms ago.
---@param unitId integer
---@param casterId integer
---@param markId integer
---@param cdTime integer
function PandoraSystem.AddMarkWithUnit(unitId, casterId, markId, cdTime) end

---The same as `OpenPandora`.
---@param unitId integer
---@param pandoraId integer
function PandoraSystem.AddPandoraWithUnit(unitId, pandoraId) end

---Gives the unit runes of a type, as far as it has room for them.
---@param unitId integer
---@param runeType integer
---@param num integer
function PandoraSystem.AddRuneWithUnit(unitId, runeType, num) end

---Gives the next maxCount casts of some skills a `SKILL_EXTRA_TYPE`, which tells the unit of the value: every cast for -1, every skill for the list {0}. Answers the hash to take it back by.
---@param unitId integer
---@param extraType integer
---@param extraValue integer
---@param maxCount integer
---@param skills System.IntList?
---@return integer
function PandoraSystem.AddSkillExtraData(unitId, extraType, extraValue, maxCount, skills) end

---Raises the levels of a hero's skills of a script type, or of any for 0, within a range of levels.
---@param unitId integer
---@param skillPandoraType integer
---@param levelMin integer
---@param levelMax integer
---@param addLevel integer
function PandoraSystem.AddSkillLevelBySkillPandoraType(unitId, skillPandoraType, levelMin, levelMax, addLevel) end

---Changes the unit's projectiles as a row of TrajectoryChangesConfig says.
---@param unitId integer
---@param configId integer
function PandoraSystem.AddTrajectoryChange(unitId, configId) end

---Has no effect: the entry is kept, but no hit looks at it.
---@param actorId integer
---@param data BattleCritData?
function PandoraSystem.AddUnitCritProbability(actorId, data) end

---Hands the text back as the event OnTriggerPandoraAction of an actor: at once for 0, else after so many ms by a timer of that name.
---@param unitId integer
---@param delayTime integer
---@param timerName string?
---@param actionJsonData string?
function PandoraSystem.AddUnitDelayAction(unitId, delayTime, timerName, actionJsonData) end

---The unit's hits have this `DAMAGE_ELEMENT_TYPE` alone from now on.
---@param unitId integer
---@param elementType integer
function PandoraSystem.AddUnitElementType(unitId, elementType) end

---The same as `AddUnitTimer`, again and again until the timer is destroyed.
---@param ownerId integer
---@param name string
---@param duration integer
---@param luaTable table
---@param handler fun(table: table, args: any[])
---@param args any[]?
function PandoraSystem.AddUnitLooperTimer(ownerId, name, duration, luaTable, handler, args) end

---The mark goes when the actor next loses that buff.
---@param unitId integer
---@param markId integer
---@param buffId integer
function PandoraSystem.AddUnitMarkClearByBuff(unitId, markId, buffId) end

---Caps what one blow can take from an actor, in thousandths of max HP. Nothing takes the cap back, not even death, and the answer serves nothing.
---@param unitId integer
---@param reduceValue integer
---@return integer
function PandoraSystem.AddUnitProtect(unitId, reduceValue) end

---A shield that takes reduceRate per cent of every blow until it has taken reduceValue of stored HP or its ms are over. Answers its hash.
---With (hashCode, unitId, reduceValue, duration, reduceRate, maxValue): Adds stored HP to the shield of that hash, up to maxValue, or makes a new one that takes reduceRate per cent of every blow for so many ms. Answers its hash.
---@overload fun(hashCode: integer, unitId: integer, reduceValue: integer, duration: integer, reduceRate: integer, maxValue: int64|integer): integer
---@param unitId integer
---@param reduceValue int64|integer
---@param duration integer
---@param reduceRate integer
---@return integer
function PandoraSystem.AddUnitShield(unitId, reduceValue, duration, reduceRate) end

---Turns healing above the line hpChecker, which lies below 100, into a shield for so many ms, and answers the creator's hash. All shares are in per cent.
---@param unitId integer
---@param hpChecker integer
---@param conversion integer
---@param conversionExt integer
---@param duration integer
---@param upperLimit integer
---@param reduceValue integer
---@param isRemoveShield boolean
---@param scriptId integer
---@param includeSelf? boolean
---@return integer
function PandoraSystem.AddUnitShieldCreator(unitId, hpChecker, conversion, conversionExt, duration, upperLimit, reduceValue, isRemoveShield, scriptId, includeSelf) end

---Raises an attribute of the buffs that a skill gives this actor from now on, if they have it, until the actor dies: for valueType 1 by so many per cent of what they give, for 0 by an amount, or per cent of a rate. Where they give a share, an amount of 1 is all.
---@param unitId integer
---@param skillId integer
---@param mainType integer
---@param subType integer
---@param value integer
---@param valueType integer
function PandoraSystem.AddUnitSkillBuffEx(unitId, skillId, mainType, subType, value, valueType) end

---Raises the level of a skill by its initial id.
---@param unitId integer
---@param skillInitialId integer
---@param level integer
function PandoraSystem.AddUnitSkillLevel(unitId, skillInitialId, level) end

---Calls the handler once after so many ms of the unit's time, with the table and a table of the arguments. A running timer of that name begins anew with these settings.
---@param ownerId integer
---@param name string
---@param duration integer
---@param luaTable table
---@param handler fun(table: table, args: any[])
---@param args any[]?
function PandoraSystem.AddUnitTimer(ownerId, name, duration, luaTable, handler, args) end

---Tells the first living monster of a kind, as the event OnOtherDead, that the sender has died. Only a monster can send it.
---@param senderId integer
---@param receiverConfigId integer
function PandoraSystem.BroadcastDeadMsgToUnit(senderId, receiverConfigId) end

---The first by the second, without the fraction; 0 when either is 0.
---@param src int64|integer
---@param dividend int64|integer
---@return int64
function PandoraSystem.CalcDivision(src, dividend) end

---The first by the second; 0 when either is 0.
---@param src int64|integer
---@param dividend int64|integer
---@return number
function PandoraSystem.CalcDivisionF(src, dividend) end

---The product in 64 bits, where Lua's own numbers keep 53.
---@param a int64|integer
---@param b int64|integer
---@return int64
function PandoraSystem.CalcMul(a, b) end

---Adds to a field of an actor's tree or takes away from it, down to 0.
---@param unitId integer
---@param fieldName string?
---@param changeValue integer
---@param isAdd boolean
function PandoraSystem.ChangeAICustomField(unitId, fieldName, changeValue, isAdd) end

---Changes how much more damage the unit deals, by thousandths, as `ChangeFaceDamageRate` does: a sum below 0 counts as 0.
---@param actorId integer
---@param value integer
function PandoraSystem.ChangeAtkRate(actorId, value) end

---Adds to an attribute of an actor, or takes the same amount away again. The value is in per cent when the attribute or the kind of overlay is a rate, else a whole number. What a hero was given or lacks is gone after its rebirth, and must not be taken back then: change it anew on `OnRebirthFinish`.
---@param actorId integer
---@param isAdd boolean
---@param mainType integer
---@param subType integer
---@param value integer
---@param valueType ATTR_OVERLAY_TYPE|integer
function PandoraSystem.ChangeAttr(actorId, isAdd, mainType, subType, value, valueType) end

---The same from behind.
---@param actorId integer
---@param value integer
function PandoraSystem.ChangeBackDamageRate(actorId, value) end

---With how much HP a hero starts the battle: for type 1 with so much stored HP less, else with so many thousandths of max HP.
---@param unitId integer
---@param type integer
---@param value integer
function PandoraSystem.ChangeCurrentHp(unitId, type, value) end

---Changes how much more damage the unit takes from the front, by thousandths; a negative value takes them away. It never takes less than the normal damage: a sum below 0 counts as 0, unless AttributeListingsConfig says isNegative.
---@param actorId integer
---@param value integer
function PandoraSystem.ChangeFaceDamageRate(actorId, value) end

---Heals by an amount of shown HP, or hurts by a negative one.
---@param ownerId integer
---@param casterId integer
---@param value int64|integer
function PandoraSystem.ChangeFixHp(ownerId, casterId, value) end

---Lengthens the limited life of a master's summon by so many ms for changeType 0, else shortens it. A changeValue of 0 lifts the limit.
---@param monsterId integer
---@param masterId integer
---@param changeType integer
---@param changeValue integer
function PandoraSystem.ChangeJobSummonLifeTime(monsterId, masterId, changeType, changeValue) end

---Adds to a counter that all scripts of the unit share, or takes away from it, down to 0. Counters last until the unit dies.
---@param unitId integer
---@param type integer
---@param changeValue integer
---@param isAdd boolean
function PandoraSystem.ChangePandoraEnergy(unitId, type, changeValue, isAdd) end

---Hurts by thousandths of the HP that the unit has.
---@param ownerId integer
---@param casterId integer
---@param value integer
function PandoraSystem.ChangeRateHpWithCurrentHp(ownerId, casterId, value) end

---Hurts by thousandths of the HP that the unit has, but never below a threshold in thousandths of max HP.
---@param ownerId integer
---@param casterId integer
---@param rate integer
---@param threshold integer
function PandoraSystem.ChangeRateHpWithCurrentHpAndThreshold(ownerId, casterId, rate, threshold) end

---Hurts by thousandths of max HP.
---@param ownerId integer
---@param casterId integer
---@param value integer
function PandoraSystem.ChangeRateHpWithMaxHp(ownerId, casterId, value) end

---Hurts by thousandths of max HP, but never below a threshold in thousandths of max HP.
---@param ownerId integer
---@param casterId integer
---@param rate integer
---@param threshold integer
function PandoraSystem.ChangeRateHpWithMaxHpAndThreshold(ownerId, casterId, rate, threshold) end

---Changes max HP by thousandths of itself; a negative rate takes them away. The HP keeps its share.
---@param actorId integer
---@param rate integer
function PandoraSystem.ChangeRateMaxHp(actorId, rate) end

---Adds to the level at which a hero casts a skill, by its initial id, from the end of its next cooldown to that of the one after.
---@param unitId integer
---@param skillId integer
---@param level integer
function PandoraSystem.ChangeRealSkillLevel(unitId, skillId, level) end

---Adds to the level at which a hero casts its skills of a script type within a range of levels, until their next cooldown ends.
---@param unitId integer
---@param pandoraType integer
---@param min integer
---@param max integer
---@param level integer
function PandoraSystem.ChangeRealSkillLevelByPandoraSkillType(unitId, pandoraType, min, max, level) end

---The first skill, by its initial id, is cast as the second until `ResetSkillToActiveId`. During a cast of the hero it waits for the end of that. Only a skill that has a row for the hero's job in JobSkillsConfig can be lent: copy the one of the job that learns it. Without, nothing changes, and the log tells it.
---@param unitId integer
---@param srcSkillId integer
---@param targetSkillId integer
function PandoraSystem.ChangeSkillRealId(unitId, srcSkillId, targetSkillId) end

---Sets how opaque the buttons at some places are, from 0 to 1.
---@param alphaValue number
---@param posArray integer[]?
function PandoraSystem.ChangeUIPosAlpha(alphaValue, posArray) end

---The same as `SetUnitStateAbility`.
---@param unitId integer
---@param abilityId UNIT_ABILITY_TYPE|integer
---@param enable boolean
function PandoraSystem.ChangeUnitAbility(unitId, abilityId, enable) end

---Sets the size of the model, in per cent.
---@param unitId integer
---@param scale integer
function PandoraSystem.ChangeUnitAvatarScale(unitId, scale) end

---Fills or empties the rage of a hero by thousandths of its maximum.
---@param unitId integer
---@param value integer
---@param isAdd boolean
function PandoraSystem.ChangeUnitCurAngry(unitId, value, isAdd) end

---Gives the unit a protection from death or takes it back. It has one from each script uid; the one of the highest priority acts, every time.
---@param unitId integer
---@param configId integer
---@param pandoraUId integer
---@param isAdd boolean
function PandoraSystem.ChangeUnitDeathProtection(unitId, configId, pandoraUId, isAdd) end

---Takes a hero from layer 1 to 2, or from 2 to 1, with or without its summons. Only rooms with layers do it.
---@param unitId integer
---@param isCarrySummon boolean
function PandoraSystem.ChangeUnitSceneLayer(unitId, isCarrySummon) end

---Lets a hero cast a skill faster by thousandths of its normal speed, or slower.
---@param unitId integer
---@param skillId integer
---@param value integer
---@param isAdd boolean
function PandoraSystem.ChangeUnitSkillExtraPlaySpeed(unitId, skillId, value, isAdd) end

---Greys the button of a skill for a status of false, or gives it back. The skill can be cast all the same.
---@param unitId integer
---@param skillId integer
---@param status boolean
function PandoraSystem.ChangeUnitSkillStatus(unitId, skillId, status) end

---Whether a buff of that id works on every enemy; false when there is no enemy.
---@param unitId integer
---@param buffId integer
---@param onlyMaster boolean
---@return boolean
function PandoraSystem.CheckAllEnemyHasBuff(unitId, buffId, onlyMaster) end

---Whether a point, in position units, is blocked: by a wall, by what can be broken, or by the end of the room. True without a room.
---@param x integer
---@param y integer
---@param z integer
---@return boolean
function PandoraSystem.CheckPosIsInBlock(x, y, z) end

---Ends all shields, the plain one too.
---@param unitId integer
function PandoraSystem.ClearAllShield(unitId) end

---Takes away the marks of that id, from one caster or from all for 0.
---@param unitId integer
---@param casterId integer
---@param markId integer
function PandoraSystem.ClearUnitMark(unitId, casterId, markId) end

---Takes items from a hero that its skills cost; false when it has too few. Others, such as what it drinks, are not found.
---@param unitId integer
---@param id integer
---@param num integer
---@return boolean
function PandoraSystem.ConsumeItem(unitId, id, num) end

---A summon that pulls the enemies before it to itself for summonMoveTime ms, and then drags them along. Speeds are in thousandths of a world unit a second. It looks along -x at first, and gives no buff. Its range is that of `GetRangeEnemyWithUnit`; a summonMoveDir of 0 drags to -x.
---@param confId integer
---@param comeId integer
---@param followId integer
---@param x integer
---@param y integer
---@param z integer
---@param effectSpeed integer
---@param effectBuffId integer
---@param rangeType integer
---@param rangeParam1 integer
---@param rangeParam2 integer
---@param summonMoveTime integer
---@param summonSpeed integer
---@param summonMoveDir integer
---@return integer
function PandoraSystem.CreateAttractSummon(confId, comeId, followId, x, y, z, effectSpeed, effectBuffId, rangeType, rangeParam1, rangeParam2, summonMoveTime, summonSpeed, summonMoveDir) end

---Makes a thing of the camp of comeId at a point, in position units, and answers its entity id: the model of a row of SummonsConfig. It stands there and does nothing by itself. It has no master, and without an attrId no HP. It goes after the row's lifetime, which -1 makes endless, with the unit that followId names, and with the room. One that fights is a `CreateSummonMonster`.
---@param confId integer
---@param comeId integer
---@param followId integer
---@param x integer
---@param y integer
---@param z integer
---@return integer
function PandoraSystem.CreateSummon(confId, comeId, followId, x, y, z) end

---Makes a monster that serves an actor, at a point in position units, and answers its entity id. It lives for so many ms, or for 0 until it is killed, and no longer than the party stays in the room; with linkLife it dies with its master.
---With (unitId, confId, x, y, z, openAI, bufs, lifeTime, linkLife): The same, born with these buffs.
---@overload fun(unitId: integer, confId: integer, x: integer, y: integer, z: integer, openAI: boolean, bufs: integer[]?, lifeTime?: integer, linkLife?: boolean): integer
---@param unitId integer
---@param confId integer
---@param x integer
---@param y integer
---@param z integer
---@param openAI boolean
---@param lifeTime? integer
---@param linkLife? boolean
---@return integer
function PandoraSystem.CreateSummonMonster(unitId, confId, x, y, z, openAI, lifeTime, linkLife) end

---The same as `CreateSummonMonster` with a lifetime.
---@param unitId integer
---@param confId integer
---@param x integer
---@param y integer
---@param z integer
---@param openAI boolean
---@param lifetime integer
---@return integer
function PandoraSystem.CreateSummonMonsterWithTime(unitId, confId, x, y, z, openAI, lifetime) end

---Plays an effect before the interface's camera, and answers its id.
---@param effName string?
---@param controlLife boolean
---@return integer
function PandoraSystem.CreateUICameraEff(effName, controlLife) end

---Ends the effect of `ShowStatusWarnHud`.
---@param entityId integer
function PandoraSystem.DestroyStatusWarnEffect(entityId) end

---Ends all timers that were added with this table.
---With (ownerId, name): Ends the timer of that name.
---@overload fun(ownerId: integer, name: string)
---@param ownerId integer
---@param luaTable table?
function PandoraSystem.DestroyUnitTimer(ownerId, luaTable) end

---Ends all timers whose names begin with the prefix, the game's own too.
---@param ownerId integer
---@param prefix string?
function PandoraSystem.DestroyUnitTimerByPrefix(ownerId, prefix) end

---Lets a monster that plays dead get up.
---@param unitId integer
function PandoraSystem.ExitLyingFakeDead(unitId) end

---Spends runes on the script that a rule of RunesConfig names for their number. Answers that script's runner, or 0 when they pay for none.
---@param unitId integer
---@param expendId integer
---@param skillId integer
---@param skillHashCode integer
---@return integer
function PandoraSystem.ExpendRuneWithUnit(unitId, expendId, skillId, skillHashCode) end

---The sum: exact with a whole number. That of two fractions keeps the larger denominator and is cut off there: 1/10 and 1/4 give 3/10.
---@overload fun(a: FFactor, b: int64|integer): FFactor
---@param a FFactor
---@param b FFactor
---@return FFactor
function PandoraSystem.FFactorAdd(a, b) end

---The quotient, as exact as a product of `FFactorMutiply`.
---@overload fun(a: FFactor, b: int64|integer): FFactor
---@param a FFactor
---@param b FFactor
---@return FFactor
function PandoraSystem.FFactorDivide(a, b) end

---The difference, as exact as a sum of `FFactorAdd`.
---@overload fun(a: FFactor, b: int64|integer): FFactor
---@param a FFactor
---@param b FFactor
---@return FFactor
function PandoraSystem.FFactorMinus(a, b) end

---The product: exact with a whole number. That of two fractions keeps the larger denominator and is rounded there: half of 1/10 gives 1/10.
---@overload fun(a: FFactor, b: int64|integer): FFactor
---@param a FFactor
---@param b FFactor
---@return FFactor
function PandoraSystem.FFactorMutiply(a, b) end

---Ends a script, by the uid that its OnInit was given.
---@param ownerId integer
---@param pandoraUid integer
function PandoraSystem.FinishPandora(ownerId, pandoraUid) end

---Frees an actor that is held.
---@param unitId integer
function PandoraSystem.ForceBeGrabbedRelease(unitId) end

---Breaks the skill that an actor is casting, and ends its cooldown.
---@param unitId integer
function PandoraSystem.ForceBreakAndReset(unitId) end

---Breaks off the skill that an actor is casting.
---@param unitId integer
function PandoraSystem.ForceBreakCurSkill(unitId) end

---Puts a hero or a monster at a point in position units, looking along +x for face 1 and else along -x. With resetAI it drops what it is doing.
---@param unitId integer
---@param x integer
---@param y integer
---@param z integer
---@param face integer
---@param resetAI? boolean
function PandoraSystem.ForceChangeUnitPos(unitId, x, y, z, face, resetAI) end

---Puts these skills of a hero into their cooldown, here by the ids of their levels; all without a list. Of a skill with a follow-up only that one cools down.
---@param unitId integer
---@param skillIds? integer[]
function PandoraSystem.ForceEnterSkillCD(unitId, skillIds) end

---Kills a unit whatever protects it.
---@param unitId integer
function PandoraSystem.ForceKillUnit(unitId) end

---Lets an actor's AI drop what it is doing and choose anew.
---@param unitId integer
function PandoraSystem.ForceResetAIAction(unitId) end

---Ends the cooldown of a skill for the monster's AI.
---@param monsterId integer
---@param skillId integer
function PandoraSystem.ForceResetMonsterSkillCD(monsterId, skillId) end

---Gathers the enemies within a distance, or all for 0, at a point of the room, counted from its origin; all in position units. Ends their buffs of each `BUFF_TYPE` that is named, and breaks off what they do.
---@param unitId integer
---@param isOnlyMaster boolean
---@param distance integer
---@param posX integer
---@param posZ integer
---@param removeBuffTypes integer[]?
function PandoraSystem.ForceSceneEnemyChangePosAndClearBuff(unitId, isOnlyMaster, distance, posX, posZ, removeBuffTypes) end

---Turns the unit towards a point in position units.
---@param unitId integer
---@param faceX integer
---@param faceY integer
---@param faceZ integer
function PandoraSystem.ForceSetFace(unitId, faceX, faceY, faceZ) end

---Puts a unit at a point in position units, at once. Where a wall is, or no room, its x, its z or both stay as they were.
---@param unitId integer
---@param x integer
---@param y integer
---@param z integer
function PandoraSystem.ForceSetPosition(unitId, x, y, z) end

---Plays a clip as the first or second idle pose of an actor that stands idle. The type is 1 or 2.
---@param unitId integer
---@param type integer
---@param aniName string?
function PandoraSystem.ForceUnitEnterIdleWithAni(unitId, type, aniName) end

---Lets a monster of the type Summon, Invisible or JobSummon cast; an initial id stands for the skill at the monster's level.
---@param unitId integer
---@param skillId integer
function PandoraSystem.FreeSkill(unitId, skillId) end

---A field of an actor's tree; 0 when it was never set.
---@param unitId integer
---@param key string?
---@return integer
function PandoraSystem.GetAICustomField(unitId, key) end

---The point of a tag, in position units: the actor's own position for a tag that was never set, zeros without the actor.
---@param entityId integer
---@param tag string?
---@return integer[]
function PandoraSystem.GetActorTagPos(entityId, tag) end

---The enemies that can be attacked within a distance in position units, or at any for 0; nil for none.
---@param ownerId integer
---@param distance integer
---@return integer[]?
function PandoraSystem.GetAllEnemys(ownerId, distance) end

---Despite its name the actor's allies, without itself, within so many thousandths of a world unit.
---@param actorId integer
---@param distance integer
---@return integer[]
function PandoraSystem.GetAllEnemysWithUnit(actorId, distance) end

---Allies without a master within so many thousandths of a world unit, or at any distance for 0.
---@param unitId integer
---@param includeSelf boolean
---@param distance? integer
---@return integer[]
function PandoraSystem.GetAllFriendsWithUnit(unitId, includeSelf, distance) end

---All heroes, dead ones too; nil for none.
---@return integer[]?
function PandoraSystem.GetAllHeros() end

---The damage that all players have dealt, in shown HP.
---@return int64
function PandoraSystem.GetAllHurtAmount() end

---All monsters, dead ones too.
---@return integer[]
function PandoraSystem.GetAllMonsterEntityIds() end

---The level at which a hero casts a skill of its bag; -1 without the hero or the skill.
---@param actorId integer
---@param sourceBaseId integer
---@return integer
function PandoraSystem.GetBagSkillLevel(actorId, sourceBaseId) end

---Whether several players take part.
---@return boolean
function PandoraSystem.GetBattleMultiplyType() end

---Least and greatest x, least and greatest z of the room, in position units; zeros without a room.
---@return integer[]
function PandoraSystem.GetBattleSceneBlockSize() end

---The ms since the battle began. They stand still during a dialogue.
---@return integer
function PandoraSystem.GetBattleTime() end

---How many buffs of that id the actor has, in any state. The layers of one count once.
---@param targetId integer
---@param configId integer
---@return integer
function PandoraSystem.GetBuffCount(targetId, configId) end

---A number that nobody else gets in this battle.
---@return integer
function PandoraSystem.GetBundleHash() end

---Allies for campType 0, enemies for 1, else all, within so many thousandths of a world unit or at any distance for 0. Of those with a master at most job summons count.
---@param unitId integer
---@param includeSelf boolean
---@param campType integer
---@param includeJobSummon boolean
---@param distance? integer
---@return integer[]
function PandoraSystem.GetCampUnitWithUnit(unitId, includeSelf, campType, includeJobSummon, distance) end

---How many of a hero's twelve skill slots are empty.
---@param unitId integer
---@return integer
function PandoraSystem.GetCanUseEmptySkillSlots(unitId) end

---The nearest enemy of an actor within a distance in position units, or at any for 0; -1 for none. With isFace only those ahead count.
---@param unitId integer
---@param maxDis integer
---@param isOnlyMaster? boolean
---@param isFace? boolean
---@return integer
function PandoraSystem.GetClosestEnemy(unitId, maxDis, isOnlyMaster, isFace) end

---One of the places that the room's file lists, counted from 0, in position units; zeros for any other.
---@param posIndex integer
---@return integer[]
function PandoraSystem.GetCustomPosition(posIndex) end

---The distance of two points in space, in position units.
---@param pos1X integer
---@param pos1Y integer
---@param pos1Z integer
---@param pos2X integer
---@param pos2Y integer
---@param pos2Z integer
---@return integer
function PandoraSystem.GetDistance(pos1X, pos1Y, pos1Z, pos2X, pos2Y, pos2Z) end

---The enemies of an actor within a distance in position units, or at any for 0.
---@param unitId integer
---@param range integer
---@param isOnlyMaster boolean
---@param isIncludeInvisible boolean
---@return integer[]
function PandoraSystem.GetEnemyUnitsWithRange(unitId, range, isOnlyMaster, isIncludeInvisible) end

---All of other camps, neutral ones too, within so many thousandths of a world unit of a point and no higher than the height. Point and height are in position units; posY has no effect.
---@param unitId integer
---@param posX integer
---@param posY integer
---@param posZ integer
---@param distance integer
---@param height integer
---@return integer[]
function PandoraSystem.GetEnemysByBox(unitId, posX, posY, posZ, distance, height) end

---The unit itself, which shows scripts nothing; nil when it is gone.
---@param entityId integer
---@return any
function PandoraSystem.GetEntity(entityId) end

---The distance of two units on the ground, in position units; 0 when one is gone.
---@param entity1 integer
---@param entity2 integer
---@return integer
function PandoraSystem.GetEntityXZDistance(entity1, entity2) end

---The fraction a/b, as the battle computes with it.
---@param a int64|integer
---@param b int64|integer
---@return FFactor
function PandoraSystem.GetFFactor(a, b) end

---The nearest hostile monster ahead within a distance in position units, of a `MONSTER_TYPE` or of any for 0; 0 for none. Here a distance of 0 finds nobody.
---@param ownerId integer
---@param monsterType integer
---@param distance integer
---@return integer
function PandoraSystem.GetFaceClosetsEnemy(ownerId, monsterType, distance) end

---Enemies up to so many degrees to either side of the actor's look, monsters first; nil for none. Distance, height and offset are in position units; the offset does not turn with the actor.
---@param actorId integer
---@param angle integer
---@param distance integer
---@param height integer
---@param offsetX integer
---@param offsetY integer
---@param offsetZ integer
---@return integer[]?
function PandoraSystem.GetFaceFanShapedUnits(actorId, angle, distance, height, offsetX, offsetY, offsetZ) end

---The farthest enemy of an actor within a distance in position units, or at any for 0; 0 for none. With isFace only those ahead count.
---@param unitId integer
---@param maxDis integer
---@param isOnlyMaster boolean
---@param isFace boolean
---@return integer
function PandoraSystem.GetFarthestEnemy(unitId, maxDis, isOnlyMaster, isFace) end

---The level of the pet that fights beside the hero; 0 without one.
---@param unitId integer
---@return integer
function PandoraSystem.GetFightPetLevel(unitId) end

---Whether the hero is in its rage.
---@param unitId integer
---@return boolean
function PandoraSystem.GetHeroIsAngrying(unitId) end

---The id of the hero's job.
---@param unitId integer
---@return integer
function PandoraSystem.GetHeroJobId(unitId) end

---What the player has set for the job under this key; 0 when nothing.
---@param actorId integer
---@param key integer
---@return integer
function PandoraSystem.GetHeroJobSetting(actorId, key) end

---Levels of growth, of the equipment of one type or of all.
---@param unitId integer
---@param equipPos integer
---@param isAll boolean
---@return integer
function PandoraSystem.GetHeroUnitEquipGLv(unitId, equipPos, isAll) end

---Levels of strength, of the equipment of one type or of all.
---@param unitId integer
---@param equipPos integer
---@param isAll boolean
---@return integer
function PandoraSystem.GetHeroUnitEquipSLv(unitId, equipPos, isAll) end

---Levels of strength and of growth together, of the equipment of one type or of all.
---@param unitId integer
---@param equipPos integer
---@param isAll boolean
---@return integer
function PandoraSystem.GetHeroUnitEquipStrength(unitId, equipPos, isAll) end

---The kind of the hero's weapon in its equipment row; 0 without a weapon.
---@param unitId integer
---@return integer
function PandoraSystem.GetHeroWeaponType(unitId) end

---Whether the unit has a master.
---@param unitId integer
---@return boolean
function PandoraSystem.GetIsSummons(unitId) end

---This client's hero. It differs from client to client: only the display may depend on it.
---@return integer
function PandoraSystem.GetMainActorEntityId() end

---The id of a monster's row in MonstersConfig.
---@param unitId integer
---@return integer
function PandoraSystem.GetMonsterConfigIdByUnitId(unitId) end

---How the monster came into the room: a `SUMERU_MONSTERGROUP_TYPE`; -1 without the monster.
---@param unitId integer
---@return integer
function PandoraSystem.GetMonsterCreatePointType(unitId) end

---The living monsters of a kind.
---@param configId integer
---@return integer[]
function PandoraSystem.GetMonsterEntityByConfigId(configId) end

---The living monsters of these kinds, kind after kind; one that is named twice is listed twice.
---@param configIds integer[]?
---@return integer[]
function PandoraSystem.GetMonsterEntityByConfigIds(configIds) end

---How many monsters of these kinds live.
---@param monsterConfigIds integer[]?
---@return integer
function PandoraSystem.GetMonsterNumByConfigId(monsterConfigIds) end

---The type of a monster; None for any other unit.
---@param unitId integer
---@return MONSTER_TYPE
function PandoraSystem.GetMonsterType(unitId) end

---The monsters of a kind, dead ones too.
---@param configId integer
---@return integer[]
function PandoraSystem.GetMonsterUnitIdByconfigId(configId) end

---The nearest enemy without a buff, within a distance on the ground in position units; 0 for none. Here a distance of 0 finds nobody.
---@param unitId integer
---@param distance integer
---@param isFace boolean
---@param isOnlyMaster boolean
---@param buffId integer
---@return integer
function PandoraSystem.GetNearestEnemyWithoutBuff(unitId, distance, isFace, isOnlyMaster, buffId) end

---The nearest other monster of these kinds, or of any, whose AI field "pandora60099Param" is at most the level; 0 for none. The distance is in position units, 0 for any; monsterBuffId must only not be 0.
---@param unitId integer
---@param monsterBuffId integer
---@param distance integer
---@param monsterConfigIds integer[]?
---@param maxPandoraLevel integer
---@return integer
function PandoraSystem.GetPandora60099Target(unitId, monsterBuffId, distance, monsterConfigIds, maxPandoraLevel) end

---A counter of `ChangePandoraEnergy`; 0 when it was never set.
---@param unitId integer
---@param type integer
---@return integer
function PandoraSystem.GetPandoraEnergy(unitId, type) end

---A number of `SetPandoraUniqueValue`: 0 for a name that was never set, -1 without the actor or a name.
---@param unitId integer
---@param key string?
---@return integer
function PandoraSystem.GetPandoraUniqueValue(unitId, key) end

---The id of a passive skill at the level that the actor has, by its initial id; 0 without it.
---@param unitId integer
---@param initialSkillId integer
---@return integer
function PandoraSystem.GetPassiveSkillId(unitId, initialSkillId) end

---The first hero within so many thousandths of a world unit, in space, of the point below the ball; -1 for none. OwnerId has no effect.
---@param ownerId integer
---@param ballId integer
---@param distance integer
---@return integer
function PandoraSystem.GetPickBallHeroId(ownerId, ballId, distance) end

---Draws from the battle's chance among the first entries of a table of whole weights. Answers the index, counted from 1; 0 when there is nothing to draw. The last has one chance less than its weight, and the first always one: let weights be large, since {1, 1} never gives the second.
---@param length integer
---@param luaTable table
---@return integer
function PandoraSystem.GetRandomWeight(length, luaTable) end

---The others within so many thousandths of a world unit, in space, of a point in position units: of the actor's own side for camp 0, else of the other side.
---@param actorId integer
---@param posX integer
---@param posY integer
---@param posZ integer
---@param camp integer
---@param distance integer
---@return integer[]
function PandoraSystem.GetRangeEnemy(actorId, posX, posY, posZ, camp, distance) end

---Enemies in a sphere of radius x for rangeType 0; for 1 those up to x away along the stage and y in its depth. Both are in position units.
---@param actorId integer
---@param rangeType integer
---@param x integer
---@param y integer
---@return integer[]
function PandoraSystem.GetRangeEnemyWithUnit(actorId, rangeType, x, y) end

---Enemies or else allies, the actor included, within a distance in position units or at any for 0. With isFace only those ahead who look back. Here isOnlyMaster tests the actor: one that has a master finds nobody.
---@param actorId integer
---@param distance integer
---@param isEnemy boolean
---@param isFace boolean
---@param isOnlyMaster boolean
---@return integer[]
function PandoraSystem.GetRangeFaceUnit(actorId, distance, isEnemy, isFace, isOnlyMaster) end

---All heroes, dead and distant ones too, and then what `GetRangeJobSummons` finds.
---@param unitId integer
---@param centerX integer
---@param centerZ integer
---@param radius integer
---@return integer[]
function PandoraSystem.GetRangeHeroAndSummons(unitId, centerX, centerZ, radius) end

---The unit's job summons within so many thousandths of a world unit of a point, or all for 0. The point is in position units.
---@param unitId integer
---@param centerX integer
---@param centerZ integer
---@param radius integer
---@return integer[]
function PandoraSystem.GetRangeJobSummons(unitId, centerX, centerZ, radius) end

---The same up to rectX away along the stage, in a strip that is rectY deep, in position units; everywhere when either is 0. Here isOnlyMaster tests those that are found.
---@param actorId integer
---@param rectX integer
---@param rectY integer
---@param isEnemy boolean
---@param isFace boolean
---@param isOnlyMaster boolean
---@return integer[]
function PandoraSystem.GetRectRangeFaceUnit(actorId, rectX, rectY, isEnemy, isFace, isOnlyMaster) end

---Where the first region of a type lies, in position units; nil when the room has none.
---@param type LevelSceneRegionConfigType|integer
---@return integer[]?
function PandoraSystem.GetRegionWithTypePos(type) end

---The source's allies of a kind, without itself, within a distance in position units, or at any for 0; without a source all living monsters of that kind.
---@param configId integer
---@param srcId integer
---@param distance? integer
---@return integer[]
function PandoraSystem.GetSameCampMonsterEntityByConfigId(configId, srcId, distance) end

---The first living ally, the unit itself included, on whom a buff of that id from that caster works; 0 for none.
---@param unitId integer
---@param buffId integer
---@param casterId integer
---@return integer
function PandoraSystem.GetSameCampUnitIdWithBuffIdAndCasterId(unitId, buffId, casterId) end

---How many living allies the unit has, without itself.
---@param unitId integer
---@param onlyMaster boolean
---@return integer
function PandoraSystem.GetSameCampUnitNum(unitId, onlyMaster) end

---The same as `GetMonsterNumByConfigId`.
---@param monsterConfigIds integer[]?
---@return integer
function PandoraSystem.GetSceneAliveMonsters(monsterConfigIds) end

---The middle of the unit's room on the ground, in position units.
---@param unitId integer
---@return integer[]
function PandoraSystem.GetSceneCenter(unitId) end

---The least x of the unit's room, in position units; -1 without the unit.
---@param unitId integer
---@return integer
function PandoraSystem.GetSceneLeftX(unitId) end

---Turns a point on the ground that is counted from the room's origin into a position, kept inside the room; in position units. PosY has no effect.
---@param posX integer
---@param posY integer
---@param posZ integer
---@return integer[]
function PandoraSystem.GetScenePosByFixed(posX, posY, posZ) end

---The greatest x of the unit's room, in position units; -1 without the unit.
---@param unitId integer
---@return integer
function PandoraSystem.GetSceneRightX(unitId) end

---The score of the player's record that decides about its further attributes.
---@param unitId integer
---@return integer
function PandoraSystem.GetSelfLizhanScore(unitId) end

---How many soft cancels an actor has left.
---@param entityId integer
---@return integer
function PandoraSystem.GetSoftSkillCount(entityId) end

---A master's living job summons of one kind, with a skillId only those of that skill; nil for none.
---@param masterId integer
---@param skillId integer
---@param monsterId integer
---@return integer[]?
function PandoraSystem.GetSummonMonsterIds(masterId, skillId, monsterId) end

---Whether the AI of an actor is on.
---@param unitId integer
---@return boolean
function PandoraSystem.GetUnitAIEnable(unitId) end

---What a hero or a monster is doing; None for any other unit.
---@param unitId integer
---@return ACTION_STATE
function PandoraSystem.GetUnitActionState(unitId) end

---The whole part of an attribute of a hero or a monster. MainType is a `BATTLE_ATTR_TYPE`, subType the attribute within it; a rate comes in per cent.
---@param actorId integer
---@param mainType integer
---@param subType integer
---@return integer
function PandoraSystem.GetUnitAttrValue(actorId, mainType, subType) end

---The per cent that a script has set last, else 100: the same with and without a model.
---@param unitId integer
---@return integer
function PandoraSystem.GetUnitAvatarScale(unitId) end

---The whole part of a base attribute.
---@param actorId integer
---@param type BATTLE_BASE_ATTR|integer
---@return integer
function PandoraSystem.GetUnitBaseAttr(actorId, type) end

---The ms that the first buff of that id has left; -1 when there is none, it is another caster's, or it rests, as it does under a newer one.
---@param targetId integer
---@param buffId integer
---@param casterId? integer
---@return integer
function PandoraSystem.GetUnitBuffDuration(targetId, buffId, casterId) end

---The highest level of the skills behind the working buffs of that id, from one caster or from any for 0.
---@param targetId integer
---@param buffId integer
---@param casterId? integer
---@return integer
function PandoraSystem.GetUnitBuffLevel(targetId, buffId, casterId) end

---The initial id of the skill that an actor is casting; 0 for none.
---@param unitId integer
---@return integer
function PandoraSystem.GetUnitCurFreeSkillId(unitId) end

---The HP of an actor, as stored.
---@param actorId integer
---@return integer
function PandoraSystem.GetUnitCurHp(actorId) end

---1 when the unit looks along +x, else -1; 0 without the unit.
---@param unitId integer
---@return integer
function PandoraSystem.GetUnitFace(unitId) end

---The HP of an actor in thousandths of max HP.
---@param actorId integer
---@return integer
function PandoraSystem.GetUnitHpPercent(actorId) end

---What the stored HP of an actor is multiplied by to be shown. The game counts a rate below 1 as 1.
---@param unitId integer
---@return integer
function PandoraSystem.GetUnitHpRateInt(unitId) end

---The first living enemy, or else ally, on whom a buff of that id works; 0 for none.
---@param unitId integer
---@param buffId integer
---@param isEnemy boolean
---@return integer
function PandoraSystem.GetUnitIdWithBuffId(unitId, buffId, isEnemy) end

---The same for heroes only; Layer0 for any other unit.
---@param unitId integer
---@return LayerSceneTag
function PandoraSystem.GetUnitLayer(unitId) end

---The level; -1 for all but heroes and monsters.
---@param unitId integer
---@return integer
function PandoraSystem.GetUnitLevel(unitId) end

---How many marks of that id the actor has, from one caster or from all for 0.
---@param unitId integer
---@param casterId integer
---@param markId integer
---@return integer
function PandoraSystem.GetUnitMarkNum(unitId, casterId, markId) end

---The unit's master; 0 when it has none.
---@param unitId integer
---@return integer
function PandoraSystem.GetUnitMasterId(unitId) end

---The attributes from IceAtk to DarkAtk of `BATTLE_ELEMENT_ATTR`, defences included, that have the highest value.
---@param unitId integer
---@return integer[]
function PandoraSystem.GetUnitMaxElementType(unitId) end

---The max HP of an actor, as stored.
---@param actorId integer
---@return integer
function PandoraSystem.GetUnitMaxHp(actorId) end

---How many times the hero's bound money holds a sum.
---@param unitId integer
---@param perValue integer
---@return integer
function PandoraSystem.GetUnitMoneyLayer(unitId, perValue) end

---Where the unit stands: x, y (up) and z in position units. An empty list without the unit.
---@param unitId integer
---@return integer[]
function PandoraSystem.GetUnitPosition(unitId) end

---The layer of the room in which the unit is; Layer0 without the unit.
---@param unitId integer
---@return LayerSceneTag
function PandoraSystem.GetUnitSceneLayer(unitId) end

---All shields together, in per cent of max HP.
---@param unitId integer
---@return integer
function PandoraSystem.GetUnitShieldPercentValue(unitId) end

---The level of a hero's skill by its initial id; 0 without it.
---@param unitId integer
---@param skillInitial integer
---@return integer
function PandoraSystem.GetUnitSkillLevel(unitId, skillInitial) end

---The ms that the timer of that name has left; 0 without it.
---@param ownerId integer
---@param name string
---@return integer
function PandoraSystem.GetUnitTimerLeft(ownerId, name) end

---An `ENTITY_TYPE`: 0 hero, 1 monster, 2 region, 3 projectile, 7 destructible, 9 pet; -1 without the unit. What `CreateSummon` makes counts as 0.
---@param unitId integer
---@return integer
function PandoraSystem.GetUnitType(unitId) end

---The magic attack that the hero's weapon gives.
---@param unitId integer
---@return integer
function PandoraSystem.GetUnitWeaponMagicAttack(unitId) end

---Whether a buff of that type works on the actor.
---@param actorId integer
---@param status BUFF_TYPE|integer
---@return boolean
function PandoraSystem.HasBuffStatus(actorId, status) end

---Whether the actor holds the buff of that hash, in any state.
---@param unitId integer
---@param buffHash integer
---@return boolean
function PandoraSystem.HashBuffWithHash(unitId, buffHash) end

---Lets a hero cast a skill.
---@param unitId integer
---@param skillInitialId integer
function PandoraSystem.HeroFreeSkillByInitialId(unitId, skillInitialId) end

---Calls the function of this name in CsharpBridge.
function PandoraSystem.HideClickRemoveBearUI() end

---Hides the icon of `SetCycleUiMechData`.
---@param entityId integer
---@param mechHash integer
function PandoraSystem.HideCycleUiMechData(entityId, mechHash) end

---Calls the function of this name in CsharpBridge.
---@param uid string?
function PandoraSystem.HideNeedBallColor(uid) end

---Takes away the text of `ShowStatusWarnHud`.
---@param entityId integer
function PandoraSystem.HideStatusWarnHudTip(entityId) end

---Whether the unit is a boss.
---@param actorId integer
---@return boolean
function PandoraSystem.IsBoss(actorId) end

---Whether each of the buffs works on some enemy within a distance on the ground in position units, or at any for 0.
---@param unitId integer
---@param distance integer
---@param isOnlyMaster boolean
---@param buffIds integer[]?
---@return boolean
function PandoraSystem.IsExistEnemyWithBuffId(unitId, distance, isOnlyMaster, buffIds) end

---Whether two units look at each other along the stage.
---@param unitId integer
---@param targetId integer
---@return boolean
function PandoraSystem.IsFaceToFace(unitId, targetId) end

---Whether the unit is a hero.
---@param entityId integer
---@return boolean
function PandoraSystem.IsHero(entityId) end

---Whether the hero wears the equipment of that id.
---@param heroId integer
---@param equipId integer
---@return boolean
function PandoraSystem.IsHeroHasEquip(heroId, equipId) end

---Whether the player wears a rune of that row of RuneItemsConfig, which its item names as runeAttr. Those that scripts give and spend are others.
---@param entityId integer
---@param configId integer
---@return boolean
function PandoraSystem.IsHeroHasRune(entityId, configId) end

---Whether a monster lies and plays dead.
---@param unitId integer
---@return boolean
function PandoraSystem.IsInLyingFakeDead(unitId) end

---Whether two actors are in layers that see each other; x and y are their entity ids.
---@param x integer
---@param y integer
---@return boolean
function PandoraSystem.IsInSameLayer(x, y) end

---Despite its name, true when the level's type is not among those that the game's constants list.
---@return boolean
function PandoraSystem.IsMatch60200LevelType() end

---Whether the unit is a monster, a summoned one included.
---@param actorId integer
---@return boolean
function PandoraSystem.IsMonster(actorId) end

---Despite its name, true for every actor but an invisible monster.
---@param unitId integer
---@return boolean
function PandoraSystem.IsNotVisibleActor(unitId) end

---Whether a follow-up is shown on its button.
---@param unitId integer
---@param skillId integer
---@return boolean
function PandoraSystem.IsQteVisible(unitId, skillId) end

---Calls the function of this name in CsharpBridge.
---@param isSucc boolean
function PandoraSystem.IsSuccClickRemoveBear(isSucc) end

---Whether the unit is there and alive.
---@param unitId integer
---@return boolean
function PandoraSystem.IsUnitAlive(unitId) end

---Whether the unit can be hit, and does not lie dead.
---@param unitId integer
---@return boolean
function PandoraSystem.IsUnitCanBeAttack(unitId) end

---Whether two units are of hostile camps. A neutral one has no enemies.
---@param unitId integer
---@param checkUnitId integer
---@return boolean
function PandoraSystem.IsUnitEnemy(unitId, checkUnitId) end

---Whether an actor is in the action of the skill with this initial id.
---@param unitId integer
---@param initialSkillId integer
---@return boolean
function PandoraSystem.IsUnitFreeSkillIdNow(unitId, initialSkillId) end

---Whether two units are of the same camp, as a unit and itself are.
---@param unitId integer
---@param checkUnitId integer
---@return boolean
function PandoraSystem.IsUnitFriend(unitId, checkUnitId) end

---Whether a buff of that id works on the actor, from one caster or from any for 0.
---@param targetId integer
---@param buffId integer
---@param casterId? integer
---@return boolean
function PandoraSystem.IsUnitHasBuff(targetId, buffId, casterId) end

---Whether the owner's halo of that hash reaches a unit.
---@param haloOwner integer
---@param checkUniter integer
---@param haloHash integer
---@return boolean
function PandoraSystem.IsUnitInHalo(haloOwner, checkUniter, haloHash) end

---Whether an actor is casting a skill.
---@param unitId integer
---@return boolean
function PandoraSystem.IsUnitInSkillState(unitId) end

---Whether an actor is doing this.
---@param unitId integer
---@param state ACTION_STATE|integer
---@return boolean
function PandoraSystem.IsUnitInState(unitId, state) end

---Whether the actor has the shield of that hash.
---@param unitId integer
---@param shieldHashCode integer
---@return boolean
function PandoraSystem.IsUnitShield(unitId, shieldHashCode) end

---While the unit lives, puts all skills of all heroes into their cooldown, as `ForceEnterSkillCD` does.
---@param unitId integer
function PandoraSystem.JudgeUnitAliveSetAllRoleSkillEnterCD(unitId) end

---Breaks everything in the room that can be broken.
function PandoraSystem.KillAllDestructible() end

---Kills the nearest hostile common monster within a distance on the ground, in position units.
---@param ownerId integer
---@param distance integer
function PandoraSystem.KillClosestEnemy(ownerId, distance) end

---Kills the nearest hostile common monster ahead of the unit, within a distance on the ground in position units.
---@param ownerId integer
---@param distance integer
function PandoraSystem.KillFaceClosestEnemy(ownerId, distance) end

---Deals damage of max HP; shields and protections still act.
---@param entityId integer
---@param ignoreDeathAni? boolean
---@param isShowBlood? boolean
function PandoraSystem.KillUnit(entityId, ignoreDeathAni, isShowBlood) end

---Puts the attacker on the far side of a target, so many position units away and looking at it. For 0 the target is that of its AI.
---@param attackerId integer
---@param distance integer
---@param targetId? integer
function PandoraSystem.MoveToTargetBack(attackerId, distance, targetId) end

---Opens a script on a unit, by a row of BattlePandorasConfig.
---@param targetId integer
---@param pandoraId integer
function PandoraSystem.OpenPandora(targetId, pandoraId) end

---The same as `OpenPandora`, with two numbers as the script's args.
---@param targetId integer
---@param pandoraId integer
---@param par1 integer
---@param par2 integer
function PandoraSystem.OpenRandPandora(targetId, pandoraId, par1, par2) end

---Hits with one of the attacker's passive skills, by the id of its level, and a battle effect of the script's choice.
---@param attackerId integer
---@param victimId integer
---@param passiveSkillId integer
---@param effectId integer
function PandoraSystem.PassiveSkillDamage(attackerId, victimId, passiveSkillId, effectId) end

---Plays an effect, named by its file in Effect, on a point of the unit's model, or at its root for an empty binding. An invisible actor gets none. Answers the effect's id.
---@param actorId integer
---@param effectPath string?
---@param binding string?
---@param controlLife? boolean
---@param isForceShow? boolean
---@return integer
function PandoraSystem.PlayBindEffect(actorId, effectPath, binding, controlLife, isForceShow) end

---Plays an effect at a point in world units, and answers its id. The unit only decides whose effect it is, and need not exist.
---@param actorId integer
---@param pos Vec3
---@param effectPath string?
---@param controlLife? boolean
---@param isForceShow? boolean
---@return integer
function PandoraSystem.PlayEffectToPosition(actorId, pos, effectPath, controlLife, isForceShow) end

---The same, also for an invisible actor, shifted by pos in world units and turned by angle in degrees.
---@param actorId integer
---@param effectPath string?
---@param binding string?
---@param pos Vec3
---@param angle Vec3
---@param controlLife? boolean
---@param isForceShow? boolean
---@return integer
function PandoraSystem.PlayEffectToUnitBinding(actorId, effectPath, binding, pos, angle, controlLife, isForceShow) end

---Plays an effect where the unit is now, and answers its id. The effect does not follow the unit.
---@param actorId integer
---@param effectPath string?
---@param controlLife? boolean
---@param isForceShow? boolean
---@return integer
function PandoraSystem.PlayNonBindEffectInTarget(actorId, effectPath, controlLife, isForceShow) end

---Plays an effect that shows the passing of so many ms, and stays until it is released. Answers its id.
---@param actorId integer
---@param effectPath string?
---@param duration integer
---@return integer
function PandoraSystem.PlayProgressEffect(actorId, effectPath, duration) end

---The follow-up's moment has passed: its slot goes on to the cooldown, and so does every other one that waits for the same follow-up.
---@param unitId integer
---@param skillId integer
function PandoraSystem.QteExit(unitId, skillId) end

---Makes a dead unit live again, if the second unit is there too. Its scripts, buffs, marks and shields end. A hero also loses what scripts have changed of its attributes, cooldowns, casting speeds and skill levels: who wants it to last gives it anew on `OnRebirthFinish`. A monster keeps its attributes, the scripts that were opened on it since its death, and the one that revives it. Listeners, timers, named values, rage and place stay.
---@param rebirthUnitId integer
---@param activeUnitId integer
function PandoraSystem.RebirthUnit(rebirthUnitId, activeUnitId) end

---Heals by an amount of shown HP, or without isFix by thousandths of max HP. A value below 1 does nothing.
---@param ownerId integer
---@param casterId integer
---@param value integer
---@param isFix boolean
function PandoraSystem.RecoverHp(ownerId, casterId, value, isFix) end

---Shortens only the running cooldown of a skill, or of every skill for 0, by thousandths of the whole or without isConfigCd of what is left, and by reduceFixed ms.
---@param unitId integer
---@param skillId integer
---@param reduceValue integer
---@param isConfigCd boolean
---@param reduceFixed? integer
function PandoraSystem.ReduceInCoolDownSkillCD(unitId, skillId, reduceValue, isConfigCd, reduceFixed) end

---Shortens the cooldowns of a hero's skills within a range of levels: by thousandths for type 1, else by ms.
---With (unitId, skillId, reduceValue, isConfigCd, reduceFixed): Shortens the cooldown of a skill, or of every skill for 0, for good and the running one too: by thousandths, and by reduceFixed ms. The thousandths of the running one are of the whole cooldown, or without isConfigCd of what is left. Later ones last at least the skill's minCD.
---@overload fun(unitId: integer, skillId: integer, reduceValue: integer, isConfigCd?: boolean, reduceFixed?: integer)
---@param unitId integer
---@param levelMin integer
---@param levelMax integer
---@param type integer
---@param reduceValue integer
function PandoraSystem.ReduceSkillCd(unitId, levelMin, levelMax, type, reduceValue) end

---Shortens the cooldowns of a hero's skills of a script type, or of any for 0, within a range of levels, by thousandths.
---@param unitId integer
---@param skillPandoraType integer
---@param levelMin integer
---@param levelMax integer
---@param reduceValue integer
function PandoraSystem.ReduceSkillCdBySkillPandoraType(unitId, skillPandoraType, levelMin, levelMax, reduceValue) end

---Shortens the time in which a skill charges, by thousandths.
---@param unitId integer
---@param skillId integer
---@param reduceValue integer
function PandoraSystem.ReduceSkillChargeTime(unitId, skillId, reduceValue) end

---Shortens the time for which a charged skill can be held, by thousandths.
---@param unitId integer
---@param skillId integer
---@param reduceValue integer
function PandoraSystem.ReduceSkillMaxChargeFreeTime(unitId, skillId, reduceValue) end

---Lets the next skill follow later into this one: the time before its end in which it can shrinks by thousandths, and by reduceFixed ms.
---@param unitId integer
---@param skillId integer
---@param reduceValue integer
---@param reduceFixed? integer
function PandoraSystem.ReduceSkillPreDetectTime(unitId, skillId, reduceValue, reduceFixed) end

---Shortens the time for which a skill is sung before it is cast, by thousandths.
---@param unitId integer
---@param skillId integer
---@param reduceValue integer
function PandoraSystem.ReduceSkillSingTime(unitId, skillId, reduceValue) end

---Lets a script hear an event of a unit. The handler is called with the table, the event's number and a table of its arguments, until `RemoveUnitEvents` or the end of the unit.
---@param ownerId integer
---@param eventId BATTLE_UNIT_EVENT|integer
---@param luaTable table?
---@param handler (fun(table: table, type: integer, args: any[]))?
function PandoraSystem.RegisterUnitEvent(ownerId, eventId, luaTable, handler) end

---Ends an effect by its id.
---@param instanceId integer
function PandoraSystem.ReleaseEffect(instanceId) end

---Ends the last so many buffs of that id.
---@param targetId integer
---@param buffId integer
---@param count integer
function PandoraSystem.RemoveBuffWithConfigId(targetId, buffId, count) end

---Ends all buffs of that id.
---@param targetId integer
---@param buffId integer
function PandoraSystem.RemoveBuffWithId(targetId, buffId) end

---Ends all buffs of that id from one caster.
---@param targetId integer
---@param buffId integer
---@param casterId integer
function PandoraSystem.RemoveBuffWithIdsAndCasterId(targetId, buffId, casterId) end

---Takes back the pair that begins with this skill.
---@param unitId integer
---@param preSkill integer
function PandoraSystem.RemoveHeroAutoFreeContinueSkillPair(unitId, preSkill) end

---Takes back what `AddSkillExtraData` has given.
---@param unitId integer
---@param removeHash integer
function PandoraSystem.RemoveSkillExtraData(unitId, removeHash) end

---Takes back what `AddUnitCritProbability` has added.
---@param actorId integer
---@param data BattleCritData
function PandoraSystem.RemoveUnitCritProbability(actorId, data) end

---Takes back all listeners that were registered with this table.
---@param ownerId integer
---@param luaTable table
function PandoraSystem.RemoveUnitEvents(ownerId, luaTable) end

---Ends the shield of that hash.
---@param unitId integer
---@param shieldHashCode integer
function PandoraSystem.RemoveUnitShield(unitId, shieldHashCode) end

---Ends what `AddUnitShieldCreator` has begun.
---@param unitId integer
---@param creatorHashCode integer
function PandoraSystem.RemoveUnitShieldCreator(unitId, creatorHashCode) end

---Takes the model back to its unit within so many ms.
---@param unitId integer
---@param duration integer
function PandoraSystem.ResetAvatarTransformPos(unitId, duration) end

---The skill that is cast as this one, by its initial id, or waits for it, is itself again.
---@param unitId integer
---@param realSkillId integer
function PandoraSystem.ResetSkillToActiveId(unitId, realSkillId) end

---Sends an event to the tree of an actor whose AI is on.
---@param unitId integer
---@param eventName string?
function PandoraSystem.SendAIEvent(unitId, eventName) end

---Starts the room's behaviours that wait for this name.
---@param eventName string?
function PandoraSystem.SendScenePhaseCustomEvent(eventName) end

---Raises an event on a unit, with any arguments. All who listen hear it, the game itself too.
---@param ownerId integer
---@param eventId integer
---@param args any[]?
function PandoraSystem.SendUnitEvent(ownerId, eventId, args) end

---Sets a field of an actor's tree that reads 0.
---@param unitId integer
---@param key string?
---@param defaultValue integer
function PandoraSystem.SetAICustomFieldDefault(unitId, key, defaultValue) end

---Whether soft cancels follow the simple times of the skills.
---@param unitId integer
---@param isSimple boolean
function PandoraSystem.SetActorSkillSoftTimeType(unitId, isSimple) end

---Keeps a point, in position units, under a tag of the actor. Tags ignore case.
---@param entityId integer
---@param tag string?
---@param x integer
---@param y integer
---@param z integer
function PandoraSystem.SetActorTagPos(entityId, tag, x, y, z) end

---Adds the rate fenzi/fenmu to a `BATTLE_EXTRA_ATTR` of an actor, such as a speed, and to the script's own total nom/den. Answers that total as its two terms; without the actor the old one. Name the rate in thousandths, such as 250/1000: of 1/4 only the first decimal may count.
---@param actorId integer
---@param subType integer
---@param fenzi int64|integer
---@param fenmu int64|integer
---@param nom int64|integer
---@param den int64|integer
---@return int64[]
function PandoraSystem.SetAttenuationValue(actorId, subType, fenzi, fenmu, nom, den) end

---The same as `SetAttenuationValue` with addValue thousandths of that rate. Here the total moves on even without the actor.
---@param actorId integer
---@param subType integer
---@param fenzi int64|integer
---@param fenmu int64|integer
---@param addValue integer
---@param nom int64|integer
---@param den int64|integer
---@return int64[]
function PandoraSystem.SetAttenuationValue2(actorId, subType, fenzi, fenmu, addValue, nom, den) end

---Shifts the model by thousandths of a world unit within so many ms: x away from the attacker, y up.
---@param unitId integer
---@param attackerId integer
---@param x integer
---@param y integer
---@param duration integer
function PandoraSystem.SetAvatarTransformShake(unitId, attackerId, x, y, duration) end

---Moves the rage bar of a boss to current of max, within the given time in ms. The monster's row in MonstersConfig must have "ragevalueOn": true, or nothing is shown.
---@param unitId integer
---@param current integer
---@param max integer
---@param time? integer
function PandoraSystem.SetBossRageProgress(unitId, current, max, time) end

---Shows or hides a picture of UI/Atlas/Atlas_BuffIcon at a boss's bar.
---@param entityId integer
---@param iconRes string?
---@param enable boolean
function PandoraSystem.SetBossStyleCustomImgEnable(entityId, iconRes, enable) end

---Shows the name of a buff above a unit.
---@param unitId integer
---@param buffId integer
function PandoraSystem.SetBuffHudTip(unitId, buffId) end

---Sets the buff bar above a unit to current of max.
---@param unitId integer
---@param current integer
---@param max integer
function PandoraSystem.SetBuffProgress(unitId, current, max) end

---Lets the buff bar move by itself, by step of its units a second: up for changeDirection 1, else down.
---@param unitId integer
---@param isAutoChange boolean
---@param step? integer
---@param changeDirection? integer
function PandoraSystem.SetBuffProgressAutoChange(unitId, isAutoChange, step, changeDirection) end

---Shows a clock of the script's own, with so many ms left, or hides it.
---@param isShow boolean
---@param time integer
function PandoraSystem.SetCustomDownTime(isShow, time) end

---An icon at a boss's bar that fills as one of its mechanisms comes round. The hash names it: see `GetBundleHash`.
---@param entityId integer
---@param mechHash integer
---@param icon string?
---@param tip string?
---@param lblContent string?
---@param cur integer
---@param max integer
function PandoraSystem.SetCycleUiMechData(entityId, mechHash, icon, tip, lblContent, cur, max) end

---Names who takes a share of each hit on the actor as well, while that has a buff of the type DamageJump.
---@param unitId integer
---@param targetUnitId integer
function PandoraSystem.SetDamageJumpBuffTarget(unitId, targetUnitId) end

---Whether the hero goes on by itself from skill to skill, in the pairs of `SetHeroAutoFreeContinueSkillPair`.
---@param unitId integer
---@param isAutoFree boolean
function PandoraSystem.SetHeroAutoFreeContinueSkill(unitId, isAutoFree) end

---After the first skill the hero casts the second by itself.
---@param unitId integer
---@param preSkill integer
---@param nextSkill integer
function PandoraSystem.SetHeroAutoFreeContinueSkillPair(unitId, preSkill, nextSkill) end

---Shows how many monsters of how many are slain.
---@param num integer
---@param count integer
function PandoraSystem.SetKillMonsterNum(num, count) end

---What the servant does counts for this cast of its master. The hash is that of the cast.
---@param slaveId integer
---@param masterSkillId integer
---@param masterSkillFreeHash integer
function PandoraSystem.SetMasterSkillData(slaveId, masterSkillId, masterSkillFreeHash) end

---Sets a whole number that the monster's tree can read. A monster has its agent from its first step on.
---@param monsterId integer
---@param field string?
---@param value integer
function PandoraSystem.SetMonsterAICustomField(monsterId, field, value) end

---Shows a monster's name above it or hides it. With a hero, the name says whom the monster follows.
---@param monsterUnitId integer
---@param roleUnitId integer
---@param bShow boolean
function PandoraSystem.SetMonsterName(monsterUnitId, roleUnitId, bShow) end

---Sets a number by its name, which all scripts of the actor share; it outlasts the actor's death. After a changeTime above 0, in ms, it becomes changeValue.
---@param unitId integer
---@param key string?
---@param value integer
---@param changeTime integer
---@param changeValue integer
function PandoraSystem.SetPandoraUniqueValue(unitId, key, value, changeTime, changeValue) end

---Whether a follow-up of a hero can be cast.
---@param unitId integer
---@param skillId integer
---@param isEnableFree boolean
function PandoraSystem.SetQteFreeEnable(unitId, skillId, isEnableFree) end

---Whether a follow-up of a hero can be cast, by the skill's hash.
---@param unitId integer
---@param skillHash integer
---@param isEnableFree boolean
function PandoraSystem.SetQteFreeEnableWithHash(unitId, skillHash, isEnableFree) end

---Whether a follow-up can be cast that has its slot to itself.
---@param unitId integer
---@param slotId integer
---@param isEnableFree boolean
function PandoraSystem.SetQteFreeEnableWithSlot(unitId, slotId, isEnableFree) end

---Shows or hides a follow-up on its button. One that is shown and can be cast is an offer: the next press takes it, also during the cooldown and when the script has finished. It ends with `QteExit`, with the time in which its chain can go on, or with the skill.
---@param unitId integer
---@param skillId integer
---@param isVisiable boolean
function PandoraSystem.SetQteVisible(unitId, skillId, isVisiable) end

---Shows the room's clock, with so many ms left, or hides it.
---@param isShow boolean
---@param time integer
function PandoraSystem.SetRoomDownTime(isShow, time) end

---Has no effect: it is noted on an invisible monster that does not serve this client's hero, and nothing looks at it.
---@param entityId integer
---@param isEnable boolean
function PandoraSystem.SetSelfInvisibleMonsterEffEnable(entityId, isEnable) end

---Shows or hides the button of a skill.
---@param unitId integer
---@param skillId integer
---@param isVisible boolean
function PandoraSystem.SetSlotVisibleWithSkillId(unitId, skillId, isVisible) end

---Shows or hides the button of a slot for so many ms, or for good with -1.
---@param unitId integer
---@param slotId integer
---@param isShow boolean
---@param duration? integer
function PandoraSystem.SetSlotVisibleWithSlotId(unitId, slotId, isShow, duration) end

---Grants so many soft cancels, by which one skill cuts another short, or any number with unlimitedOrNot 0. A count of 0 takes them away.
---@param entityId integer
---@param count integer
---@param unlimitedOrNot? integer
function PandoraSystem.SetSoftSkillCount(entityId, count, unlimitedOrNot) end

---Sets the picture that stands for soft cancels.
---@param entityId integer
---@param res string?
function PandoraSystem.SetSoftSkillImg(entityId, res) end

---Switches the AI of an actor on or off. Who runs when it goes off runs on, unless `ForceResetAIAction` comes just before.
---@param unitId integer
---@param isEnable boolean
function PandoraSystem.SetUnitAIEnable(unitId, isEnable) end

---Ends the buff of that hash.
---@param unitId integer
---@param buffHash integer
function PandoraSystem.SetUnitBuffDeadWithHash(unitId, buffHash) end

---Whether the HP stays at a line, in thousandths of max HP, instead of falling below it. When it first does, it counts as locked.
---@param unitId integer
---@param canLockHp boolean
---@param lockHpLine? integer
function PandoraSystem.SetUnitCanLockHp(unitId, canLockHp, lockHpLine) end

---Sets the picture in the ring above a unit, by its name in UI/Atlas/Atlas_BuffIcon.
---@param entityId integer
---@param icon string?
function PandoraSystem.SetUnitCircleCountdownImg(entityId, icon) end

---Sets the ring above a unit to current of max.
---@param entityId integer
---@param current integer
---@param max integer
function PandoraSystem.SetUnitCircleCountdownProgress(entityId, current, max) end

---Shows the energy bar above a unit, at current of max.
---@param entityId integer
---@param current integer
---@param max integer
function PandoraSystem.SetUnitEnergyProgress(entityId, current, max) end

---Whether a monster plays dead. It lies down when it next comes to rest, as after a stun: one that stands idle goes on standing. It gets up by `ExitLyingFakeDead` alone.
---@param unitId integer
---@param isFakeDead boolean
function PandoraSystem.SetUnitFakeDead(unitId, isFakeDead) end

---Shows a picture of UI/Atlas/Atlas_BattleFloat above a unit for so many ms.
---@param unitId integer
---@param imgUrl string?
---@param time integer
function PandoraSystem.SetUnitHudImg(unitId, imgUrl, time) end

---Counts so many ms down above an actor, as a text; 0 ends it.
---@param unitId integer
---@param time integer
function PandoraSystem.SetUnitHudTextCountdown(unitId, time) end

---Counts ms above an actor, down to 0 if isBack; a time of 0 ends it. The resource is a font for the digits.
---@param unitId integer
---@param isBack boolean
---@param time integer
---@param hudResName? string
function PandoraSystem.SetUnitHudTime(unitId, isBack, time, hudResName) end

---The same as `ShowHud`.
---@param entityId integer
---@param hudType HUD_TYPE|integer
---@param isVisible boolean
function PandoraSystem.SetUnitHudVisible(entityId, hudType, isVisible) end

---Whether the HP counts as locked. A change raises OnUnitLockHpToggle, and does no more: what holds the HP is `SetUnitCanLockHp`.
---@param unitId integer
---@param isLock boolean
function PandoraSystem.SetUnitLockHpStatus(unitId, isLock) end

---Takes a hero to a layer, with or without its summons. Only rooms with layers do it.
---@param unitId integer
---@param layer LayerSceneTag|integer
---@param isCarrySummon? boolean
function PandoraSystem.SetUnitSceneLayer(unitId, layer, isCarrySummon) end

---Sets the plain shield of the attributes, in stored HP. It has neither time nor hash.
---@param unitId integer
---@param value int64|integer
function PandoraSystem.SetUnitShield(unitId, value) end

---Takes an ability from a unit, or gives it back. Both are counted: what is taken twice must be given back twice, and what is given back without a taking spoils the next one.
---@param unitId integer
---@param abilityType UNIT_ABILITY_TYPE|integer
---@param enable boolean
function PandoraSystem.SetUnitStateAbility(unitId, abilityType, enable) end

---Shows a text above a unit for so many ms. The content is its language key.
---@param unitId integer
---@param content string?
---@param time integer
function PandoraSystem.SetUnitTipHudText(unitId, content, time) end

---Adds a target to the unit's list, from which nothing is taken. Only projectiles and tracks seek it whose timeline has the target type CasterLockEntityIndex and its place in the list, from 0. An invisible monster is not added.
---@param unitId integer
---@param targetId integer
function PandoraSystem.SetUnitTrajectLockTargetId(unitId, targetId) end

---Shows a text about a boss. It is named by its language key.
---@param tips string?
function PandoraSystem.ShowBossTips(tips) end

---Calls the function of this name in CsharpBridge.
---@param totaleTime integer
function PandoraSystem.ShowClickRemoveBearUI(totaleTime) end

---Shows a count-down of so many seconds.
---@param countTime integer
function PandoraSystem.ShowCountDownRaid(countTime) end

---Calls the function of this name in CsharpBridge.
---@param uid string?
---@param totalTime integer
---@param isShow boolean
function PandoraSystem.ShowCountTimeWoodenMan(uid, totalTime, isShow) end

---Shows or hides one of the signs above a unit.
---@param unitId integer
---@param hudType HUD_TYPE|integer
---@param isShow boolean
function PandoraSystem.ShowHud(unitId, hudType, isShow) end

---Calls the function of this name in CsharpBridge.
---@param uid string?
---@param totalTime integer
---@param idx integer
function PandoraSystem.ShowNeedBallColor(uid, totalTime, idx) end

---Calls the function of this name in CsharpBridge.
---@param uid string?
---@param finish boolean
---@param time integer
function PandoraSystem.ShowNeedBallColorEffect(uid, finish, time) end

---Lights up the button of a skill. Like all functions for buttons, it acts only on the client that plays the hero.
---@param heroEntityId integer
---@param initSkillId integer
---@param isShow boolean
function PandoraSystem.ShowSkillActiveEff(heroEntityId, initSkillId, isShow) end

---Lights up the button of a slot.
---@param unitId integer
---@param skillSlotId integer
---@param isShow boolean
function PandoraSystem.ShowSkillSlotActiveEffect(unitId, skillSlotId, isShow) end

---Shows or hides the effect of `ShowStatusWarnHud`.
---@param entityId integer
---@param isShow boolean
function PandoraSystem.ShowStatusWarnEffect(entityId, isShow) end

---Shows that a state builds up or runs out, at cur of max. For the runType Time it moves by itself, in ms: up for direction 1, else down. The icon is a name in UI/Atlas/Atlas_BuffIcon, the tip a text.
---@param entityId integer
---@param runType StatusWarnHudType|integer
---@param cur integer
---@param max integer
---@param icon string?
---@param tip string?
---@param effect string?
---@param direction integer
function PandoraSystem.ShowStatusWarnHud(entityId, runType, cur, max, icon, tip, effect, direction) end

---Hits with one of the attacker's skills and a battle effect of the script's choice. RotateY has no effect.
---@param attackerId integer
---@param victimId integer
---@param skillHash integer
---@param effectId integer
---@param rotateY? number
function PandoraSystem.SkillDamage(attackerId, victimId, skillHash, effectId, rotateY) end

---Whether a monster could cast the skill, whatever its cooldown; always true while it is casting.
---@param monsterId integer
---@param skillId integer
---@return boolean
function PandoraSystem.SummonMonsterCanFreeSkill(monsterId, skillId) end

---Gives all four element attacks of an actor the fixed part and the rate of the strongest.
---@param unitId integer
function PandoraSystem.SyncMaxElementAtkAttr(unitId) end

---The same as `SkillDamage` from a projectile. When that is gone the hit comes from the victim's own place, along +x if rotateY is 90 degrees, else along -x.
---@param attackerId integer
---@param victimId integer
---@param trajectoryId integer
---@param skillHash integer
---@param effectId integer
---@param rotateY integer
function PandoraSystem.TrajectoryDamage(attackerId, victimId, trajectoryId, skillHash, effectId, rotateY) end

---The same as `SetUnitSceneLayer`; where the game's constants say so, the hero arrives refreshed.
---@param unitId integer
---@param layer LayerSceneTag|integer
---@param isCarrySummon boolean
function PandoraSystem.TransferHeroSceneLayer(unitId, layer, isCarrySummon) end

---Raises OnTriggerPandoraEvent on an actor, for the scripts that listen.
---@param unitId integer
---@param eventParam integer
function PandoraSystem.TriggerPandoraEvent(unitId, eventParam) end

---Whether the last in the unit's line of masters is a monster; false when one of them is gone.
---@param unitId integer
---@return boolean
function PandoraSystem.UnitIsMonster(unitId) end

---Lets the hero's pet cast its skill.
---@param unitId integer
function PandoraSystem.UnitPetFreeSkill(unitId) end

---Plays an effect on the unit's surface. The duration is in seconds, 0 for the effect's own; a speed of 1 is the normal one.
---@param unitId integer
---@param name string?
---@param duration? number
---@param speed? number
function PandoraSystem.UnitPlayShaderEffect(unitId, name, duration, speed) end

---Shows life that flows from the source to the unit.
---@param unitId integer
---@param srcUnitId integer
function PandoraSystem.UnitPlaySpecialRecoverHpEffect(unitId, srcUnitId) end

---Lets a unit say the line of a row of BattleBubbletsConfig.
---@param unitId integer
---@param bubbleId integer
function PandoraSystem.UnitShowBubble(unitId, bubbleId) end

---Calls the function of this name in CsharpBridge.
---@param progress integer
---@param totale integer
function PandoraSystem.UpdateClickRemoveBearUI(progress, totale) end

---Has a hero's HP and shields shown anew.
---@param unitId integer
function PandoraSystem.UpdateEntityHpInfo(unitId) end

---Tells the views so, as the event Battle_UpdatePandora30211 with these arguments.
---@param maxCount integer
---@param cdTime integer
---@param ownerId integer
function PandoraSystem.UpdatePandora30211(maxCount, cdTime, ownerId) end

---Tells the views so, as the event Battle_UpdatePandora30213 with this argument.
---@param lifetime integer
function PandoraSystem.UpdatePandora30213(lifetime) end

---Calls the function of this name in CsharpBridge.
---@param uid string?
---@param progress integer
---@param totaleTime integer
function PandoraSystem.UpdateTimeSpaceGateUI(uid, progress, totaleTime) end

---Calls the function of this name in CsharpBridge.
---@param uid string?
---@param isShow boolean
---@param progress integer
---@param totalTime integer
---@param info? string
---@param idx? integer
function PandoraSystem.UpdateTimeUICountdown(uid, isShow, progress, totalTime, info, idx) end

---Calls the function of this name in CsharpBridge.
---@param uid string?
---@param num integer
function PandoraSystem.UpdateWoodenMan(uid, num) end

---The same as `RecoverHp`, raised by what makes treatments of the unit stronger. It needs a caster. A unit whose HP rate is 0, as all of the sample's, is healed with isFix only.
---@param ownerId integer
---@param casterId integer
---@param value integer
---@param isFix boolean
function PandoraSystem.UseItemRecoverHp(ownerId, casterId, value, isFix) end

---Covers what lies behind it. What `AvoidPanels` keeps clear of it.
---@class Panel: UiComponent
---@overload fun(): Panel
Panel = {}

---@enum Platform
Platform = {
  Windows = 0,
  Linux = 1,
  MacOs = 2,
}

---What is counted of one player in a battle. Amounts are damage; "be" marks what the player has suffered.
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
---@field hurtBossAmount GameStatistics
---@field missCount GameStatistics
---@field playerJobId integer
---@field playerLevel integer
---@field playerName string?
---@field playerUid int64
---@field rebornCount GameStatistics
PlayerStatistics = {}

function PlayerStatistics:Dispose() end

---A light on what is near it.
---@class PointLight: Component
---@overload fun(): PointLight
---@field Color Color
---@field Range number Metres to where it ends.
PointLight = {}

---@param source Component
function PointLight:CopyFrom(source) end

---The mouse or a finger on the screen.
---@class Pointer
---@field Delta Vec2 How far it moved since the last frame or event.
---@field HoveredObject SceneObject? The interface object under it.
---@field Id integer 0 is the mouse, fingers count from 1. A key that presses a button is a finger of its own, from 1000.
---@field IsDown boolean Pressed in this frame; down; released in this frame. A short click is all of it in one frame.
---@field IsPressed boolean Pressed in this frame; down; released in this frame. A short click is all of it in one frame.
---@field IsReleased boolean Pressed in this frame; down; released in this frame. A short click is all of it in one frame.
---@field Position Vec2 Place in pixels of the screen, y up.
Pointer = {}

---Tells of everything that pointers do on an object.
---@class PointerEvents: UiComponent
---@overload fun(): PointerEvents
---@field Click any
---@field Down any
---@field Drag any
---@field DragBegan any
---@field DragEnded any
---@field Enter any
---@field Exit any
---@field Held any Each frame of that from then on.
---@field HoldBegan any The pointer has been down on it for half a second.
---@field Selected Signal It has become the object that was pressed last; and each frame as long as it is.
---@field SelectedUpdate Signal
---@field Up any
PointerEvents = {}

---Drops all listeners.
function PointerEvents:Clear() end

---A filled polygon around the middle of its box, from which each corner must be visible: diamonds, arrows, the map of a hero's strengths.
---@class Polygon: UiComponent
---@overload fun(): Polygon
---@field BottomColor Color?
---@field Color Color
---@field LineWidth number Above 0 only a line of this width along its edge is drawn.
---@field Points Vec2[] In interface units from the middle of the box.
Polygon = {}

---@param source Component
function Polygon:CopyFrom(source) end

---Finishes the picture of the camera on its object.
---@class PostProcessing: Component
---@overload fun(): PostProcessing
---@field VolumeMask integer The layers whose areas count, one bit each.
PostProcessing = {}

---@param source Component
function PostProcessing:CopyFrom(source) end

---The setting that holds now: that of the area which came last. Null when it is off.
---@param name string
---@return PostProcessingEffect?
function PostProcessing:Find(name) end

---One way to finish a picture.
---@class PostProcessingEffect
---@overload fun(): PostProcessingEffect
---@field Amount number
---@field Color Color
---@field Enabled boolean
PostProcessingEffect = {}

---How a camera's picture is finished: "vignette", "grey", "tint", "bloom". Changes hold for all who use the profile.
---@class PostProcessingProfile: Asset
---@overload fun(): PostProcessingProfile
---@field [any] PostProcessingEffect
PostProcessingProfile = {}

---Null for an effect that the profile does not hold.
---@param name string
---@return PostProcessingEffect?
function PostProcessingProfile:Find(name) end

---Puts a profile over the pictures of all cameras that heed its layer.
---@class PostProcessingVolume: Component
---@overload fun(): PostProcessingVolume
---@field Profile PostProcessingProfile?
PostProcessingVolume = {}

---@param source Component
function PostProcessingVolume:CopyFrom(source) end

---@param settings any
function PostProcessingVolume:Read(settings) end

---A file from which objects are made: a model, an effect, an interface or a scene.
---@class Prefab: Asset
Prefab = {}

---A new instance. Its components begin to live when all of it stands.
---@param parent? SceneObject
---@return SceneObject
function Prefab:Instantiate(parent) end

---Small settings that outlive the program, kept in one file of the home folder. Any thread may use them. What changed is written at the end of the frame.
---@class Preferences
Preferences = {}

---@param key string
function Preferences.Delete(key) end

---@param key string
---@param missing? integer
---@return integer
function Preferences.GetInt(key, missing) end

---@param key string
---@param missing? string
---@return string
function Preferences.GetString(key, missing) end

---@param key string
---@return boolean
function Preferences.Has(key) end

---Writes them now. False when that fails.
---@return boolean
function Preferences.Save() end

---@overload fun(key: string, value: string)
---@param key string
---@param value integer
function Preferences.Set(key, value) end

---A part of an effect that is left out for players who want to see less.
---@class QualityShared: Component
---@overload fun(): QualityShared
---@field MaxLevel integer The last effect level that shows it; 0 is the richest.
QualityShared = {}

---@param source Component
function QualityShared:CopyFrom(source) end

---@param settings any
function QualityShared:Read(settings) end

---@param level integer
function QualityShared:SetLevel(level) end

---A rotation. Euler angles are in degrees and turn about z first, then x, then y.
---@class Quat
---@overload fun(X: number, Y: number, Z: number, W: number): Quat
---@field Euler Vec3 The angles that `FromEuler` makes this rotation from, each in [0, 360).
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

---A rotation between two, the short way round, with length 1.
---@param a Quat
---@param b Quat
---@param t number
---@return Quat
function Quat.Lerp(a, b, t) end

---The upright rotation that turns the z axis towards a direction; none for a direction of no length.
---@param direction Vec3
---@return Quat
function Quat.LookRotation(direction) end

---The vector as this rotation turns it.
---@param v Vec3
---@return Vec3
function Quat:Rotate(v) end

---Shows several values as one polygon: the first points up, the others follow clockwise, and 1 reaches the edge of its box.
---@class RadarMap: Component
---@overload fun(): RadarMap
RadarMap = {}

---@param values number[]
function RadarMap:SetValues(values) end

---Chance for what is only seen or heard. Battles have a random source of their own and never come here.
---@class RandomSource
---@field Seed integer The same seed gives the same throws.
RandomSource = {}

---@param from number
---@param to number
---@return number
function RandomSource.Float(from, to) end

---From the first number up to, but without, the second.
---@param from integer
---@param below integer
---@return integer
function RandomSource.Int(from, below) end

---A line that starts at a point and never ends.
---@class Ray
---@overload fun(Origin: Vec3, Direction: Vec3): Ray
---@field Direction Vec3
---@field Origin Vec3
Ray = {}

---An upright rectangle, y up.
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

---What both cover; without size when they do not meet.
---@param a Rect
---@param b Rect
---@return Rect
function Rect.Intersect(a, b) end

---Brings the local resources to the version of the resource server. This file holds its state, the check and the end of an update; the others hold the lists, the move at start-up, the downloads and the silent patch.
---@class ResourcesUpdater: Component
---@overload fun(): ResourcesUpdater
---@field INSTALLDATA string
---@field IdleTimeoutSeconds number The seconds after which a server that sends nothing counts as gone.
---@field IsFileCompress boolean Has no effect: only the full-list move asks for it, and nothing begins that.
---@field IsLateUpdating boolean
---@field IsNeedDecompressLZMA boolean The server's files are LZMA data, and their digests those of that data.
---@field IsOutdated boolean Another program has updated the files, so what this one has loaded is out of date.
---@field IsSubpackage boolean
---@field IsUnfinished boolean Files were replaced, but not yet all of their version: nothing may be played. It outlasts the program.
---@field PatchError ResourcesUpdater.ErrorState Why the silent patch has come to a halt. It raises no event for that, since the player may be in a battle.
---@field RVL string The version list, in every root.
---@field RVL_B string Has no effect: only the full-list move and the alternative check ask for this list, and nothing begins these.
---@field SUBPACK_FILELIST string
---@field SUBPACK_UNZIPFILE string
---@field TEMPRVL string
---@field UpdateSubTotalSize integer The size of the patch archive.
---@field UpdateTotalNumber integer
---@field UpdateTotalSize integer
---@field UpdatedNumber integer
---@field UpdatedSize integer In KiB, like all sizes.
---@field Version string?
---@field m_LateUpdateZipSize integer The size of all patch archives.
ResourcesUpdater = {}

---Ends in `CheckUpdateEvent`, or in `ServerRVLError`.
function ResourcesUpdater:CheckUpdater() end

---Whether the first is at least the second. No version is older than any.
---@param a string?
---@param b string?
---@return boolean
function ResourcesUpdater.CompareVersion(a, b) end

function ResourcesUpdater:ForceChangeToFullPackage() end

---@return boolean
function ResourcesUpdater:GetSilentDownLoadState() end

---@return boolean
function ResourcesUpdater:IsLateResUpdateFinish() end

---The version of a list, found without parsing it.
---@param text string?
---@return string?
function ResourcesUpdater.ParseVersionFromByte(text) end

---The same from the first line of a file.
---@param path string
---@return string?
function ResourcesUpdater.ParseVersionFromXML(path) end

---The files of a version list by their paths. Of two entries with one path the first counts.
---@param xml string
---@return any
---@return string
function ResourcesUpdater.ParserResVersionList(xml) end

---Forbids `StartLateUpdate`; one that runs goes on.
function ResourcesUpdater:PauseLateUpdate() end

---Brings the local resources in line with the packaged ones. Whatever fails, `MoveResFinishedEvent` follows.
function ResourcesUpdater:PrepareResource() end

---Cancels its downloads, but not the silent patch.
function ResourcesUpdater:RemoveUpdater() end

function ResourcesUpdater:RestartLateUpdate() end

function ResourcesUpdater:ResumeLateUpdate() end

---The resource loader gets the address too, for what it misses.
---@param url string?
function ResourcesUpdater:SetResServerUrl(url) end

---Spares the comparison of the lists while the local one is of this version.
---@param version string?
function ResourcesUpdater:SetServerVersion(version) end

function ResourcesUpdater:SetSlientGetReward() end

---Fetches the patch archive. A download that is running is taken over.
function ResourcesUpdater:StartDownload() end

function ResourcesUpdater:StartLateUpdate() end

---Runs the silent patch from its stored step to the merge.
function ResourcesUpdater:StartSilentDownLoad() end

---Downloads what the check has found. A call while that is going on does nothing.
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
  ---The error of this run was told; no further one is.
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

---How far the silent patch has got. It is stored, so that the next start goes on from there.
---@enum ResourcesUpdater.SilentState
ResourcesUpdater.SilentState = {
  None = 0,
  DownLoadFinish = 1,
  UnZipFinish = 2,
  UpLoaclRVLFinish = 3,
  UpServerRVLFinish = 4,
  GetRewardFinish = 5,
}

---@enum SKILLPAGE_MODE
SKILLPAGE_MODE = {
  Rookie = 1,
  Master = 2,
}

---@enum SKILL_EXTRA_TYPE
SKILL_EXTRA_TYPE = {
  ---Damage, in per cent.
  FinalDamage = 1,
  ---Has no effect.
  AttackRange = 2,
  ---How many more are summoned at once.
  SummonOnceMax = 3,
  ---ms off the cooldown.
  SkillCDFix = 4,
  ---Thousandths off the cooldown.
  SkillCDPercentage = 5,
  ---The strength of the skill itself, in per cent.
  SkillIncreaseRate = 6,
}

---The place that a skill is made for.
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

---Sky, fog and light of the scene. Scenes set it, code may change it.
---@class SceneEnvironment
---@overload fun(): SceneEnvironment
---@field AmbientColor Color
---@field Backdrop Backdrop? Far layers painted behind everything; nil leaves the plain sky.
---@field Floor any The ground that takes shadows; nil without one.
---@field FogColor Color
---@field FogEnabled boolean
---@field FogEnd number
---@field FogStart number Metres from the camera to where the fog begins, and to where nothing else is left.
---@field RimColor Color Colour of the bright edge that figures have.
---@field SkyColor Color
---@field SunColor Color
---@field SunDirection Vec3 Where the light comes from, its colour, and the colour of what it does not reach.
SceneEnvironment = {}

---A scene file: objects with all that stands on them. It is a scene of its own, or a template for a part of one, such as a room.
---@class SceneFile: Prefab
---@field Floor any The ground that it brings; nil without one.
SceneFile = {}

---A scene on its way.
---@class SceneLoadRequest
---@field AllowSceneChange boolean Whether it may take the place of the current scene once it is loaded.
---@field IsDone boolean
---@field Name string
---@field Progress number 0 to 0.9 while it loads, 1 when the scene stands.
SceneLoadRequest = {}

---An object of the scene together with its place: it has a parent, children and components.
---@class SceneObject
---@overload fun(name: string, parent?: SceneObject): SceneObject
---@field Active boolean Its own switch.
---@field ActiveInScene boolean Switched on together with all that it lies in.
---@field Children List<SceneObject>
---@field EulerAngles Vec3 `Rotation` as angles in degrees.
---@field Forward Vec3 Its own z axis in the world.
---@field Id integer From 1 up, never used twice in a run of the program.
---@field IsAlive boolean False once it is destroyed.
---@field IsStatic boolean A hint to viewers: it never moves.
---@field KeepOnSceneChange boolean A root object that outlives the change to another scene, with everything below it.
---@field Layer integer
---@field Name string
---@field Parent SceneObject?
---@field Position Vec3 Its place relative to its parent.
---@field Right Vec3 Its own x axis in the world.
---@field Rotation Quat Its rotation relative to its parent.
---@field Scale Vec3 Its size relative to its parent. A negative number mirrors.
---@field SurvivesFrame boolean Alive, and not about to go at the end of the frame, alone or with a parent.
---@field Tag string A mark by which `FindByTag` finds it, such as "MainCamera".
---@field Up Vec3 Its own y axis in the world.
---@field WorldEulerAngles Vec3
---@field WorldPosition Vec3
---@field WorldRotation Quat
---@field WorldScale Vec3
SceneObject = {}

---@generic T
---@param type T
---@return T
function SceneObject:Add(type) end

---A copy of it with all that lies below. Components take over their settings, not their handlers.
---@param parent? SceneObject
---@return SceneObject
function SceneObject:Clone(parent) end

---Destroys it and all that lies below at the end of the frame.
function SceneObject:Destroy() end

---Destroys it and all that lies below at once.
function SceneObject:DestroyNow() end

---The object at a path of names below this one, such as "img_bg/btn_agree"; inactive ones count too.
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

---To the place of its parent: no distance, no rotation, its size.
function SceneObject:ResetTransform() end

---@param layer integer
---@param includeChildren boolean
function SceneObject:SetLayer(layer, includeChildren) end

---Moves it below another object, or to the root.
---@param parent SceneObject? The new parent; nil for the root.
---@param keepWorldTransform? boolean Stay where it is in the world. Else it keeps its local numbers.
---@param index? integer Its place among the children; -1 for the last.
function SceneObject:SetParent(parent, keepWorldTransform, index) end

---The picture that the player sees, in pixels. Without a window it has a size all the same.
---@class Screen
---@field Height integer
---@field Width integer
Screen = {}

---Copies the picture of this frame, or a part of it, y up. Call it at the end of a frame; without a viewer the copy is black.
---@param part Rect?
---@param done fun(obj: Bitmap)
function Screen.Capture(part, done) end

---Pictures of the screen as JPEG files, taken when the current frame is drawn. Places count in pixels from the lower left corner.
---@class ScreenTool
---@field GetInstance ScreenTool
ScreenTool = {}

---Left, bottom, width and height of what an element of the interface covers.
---@param rectTrans LayoutBox
---@return integer[]
function ScreenTool:GetRectScreenSize(rectTrans) end

---What lies outside the screen is left out.
---@param rect Rect
---@param callback (fun(obj: string))?
function ScreenTool:ScreenCaptureRect(rect, callback) end

---@param callback (fun(obj: string))?
function ScreenTool:ScreenShotTex(callback) end

---Shows a part of its first child, which the player moves by dragging or with the wheel.
---@class ScrollArea: UiComponent
---@overload fun(): ScrollArea
---@field Changed any
---@field Offset Vec2 How far the child is moved to the left and up, from its start.
ScrollArea = {}

---It does not run on after the last drag.
function ScrollArea:StopScrolling() end

---A long list of which only the rows in sight exist: rows that leave at one end come back at the other. The first child of its object is the pattern of a row.
---@class ScrollList: UiComponent
---@overload fun(): ScrollList
---@field Columns integer Rows that stand side by side.
---@field Spacing number
ScrollList = {}

---@param source Component
function ScrollList:CopyFrom(source) end

---Writes a row anew if it is in sight; -1 all of them.
---@param index? integer
function ScrollList:Refresh(index) end

---Brings a row to the top.
---@param index integer
function ScrollList:ScrollTo(index) end

---Shows so many rows from the start; `fill` writes each one, counted from 0, as it comes into sight.
---@param count integer
---@param fill fun(arg1: SceneObject, arg2: integer)
function ScrollList:Show(count, fill) end

---Where a shield comes from; the source value of a script's shield is the script's id.
---@enum ShieldCreatorSourceType
ShieldCreatorSourceType = {
  None = 0,
  PandoraScript = 1,
}

---Something that happens, and whoever wants to know. Listeners may come and go while it fires.
---@class Signal
---@overload fun(): Signal
---@field Count integer
Signal = {}

---@param call fun()
function Signal:Add(call) end

function Signal:Clear() end

---Calls all listeners in order. One that fails is logged and does not keep the others from it.
function Signal:Emit() end

---Takes away the newest of equal listeners.
---@param call fun()
function Signal:Remove(call) end

---A number between two ends. Its child "Fill" is filled up to it, its child "Knob" stands there.
---@class Slider: Control
---@overload fun(): Slider
---@field Changed any
---@field IntegersOnly boolean Only whole numbers.
---@field Max number
---@field Min number
---@field Value number
Slider = {}

---@param source Component
function Slider:CopyFrom(source) end

---Moves it without telling anybody.
---@param value number
function Slider:SetWithoutSignal(value) end

---A sound in memory: made from a recipe or read from a 16-bit WAV file.
---@class Sound: Asset
---@field Length number Seconds.
Sound = {}

---A flat picture for the interface. It is either drawn from shapes, then `Rasterize` makes its pixels at any size, or a PNG file, or the portrait of a model, which the viewer takes itself.
---@class Sprite: Asset
---@field Border number Width of the border that keeps its size when the picture is stretched; 0 stretches everything.
---@field Png string? The PNG file as it stands, when it is one.
---@field Portrait any
---@field Size Vec2 Natural size in interface units.
Sprite = {}

---The drawn shapes as pixels of four bytes (red, green, blue, opacity), rows from the top.
---@param width integer
---@param height integer
---@return string
function Sprite:Rasterize(width, height) end

---Sprites by short names: an atlas.
---@class SpriteSheet: Asset
---@field [any] Sprite?
---@field Names List<string>
SpriteSheet = {}

---@enum StackDirection
StackDirection = {
  Row = 0,
  Column = 1,
  Grid = 2,
}

---Puts the active children of its object one behind the other: from the left, from the top, or line by line.
---@class StackLayout: UiComponent
---@overload fun(): StackLayout
---@field Direction StackDirection
---@field Padding Insets What stays free along the edges.
---@field Spacing number
StackLayout = {}

---@param source Component
function StackLayout:CopyFrom(source) end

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

---What reports say about the machine.
---@class SystemInfo
---@field DeviceId string A random text that this installation keeps.
---@field Graphics string The graphics card. The window fills it in.
---@field MemoryMb integer
---@field Model string
---@field Processor string
---@field ProcessorCount integer
---@field ProcessorMhz integer 0 where the system does not tell.
SystemInfo = {}

---A file as it is: a text, or bytes.
---@class TextAsset: Asset
---@overload fun(bytes: string): TextAsset
---@field Bytes string
---@field Text string The bytes as UTF-8, without a byte-order mark.
TextAsset = {}

---A line of text that the player writes. It appears in the `Label` of its object.
---@class TextField: Control
---@overload fun(): TextField
---@field Changed any
---@field EditingEnded any The player has turned to something else.
---@field MaxLength integer 0: as long as you like.
---@field Placeholder string Shown faintly as long as nothing is written.
---@field Submitted any The player pressed Return.
---@field Text string
TextField = {}

---@param source Component
function TextField:CopyFrom(source) end

---A PNG file for surfaces; viewers decode it.
---@class Texture: Asset
---@field Height integer
---@field Png string
---@field Width integer
Texture = {}

---A switch. Its child "On" can be seen while it is on.
---@class Toggle: Control
---@overload fun(): Toggle
---@field Changed any
---@field Group ToggleGroup? Of the toggles of a group only one is on.
---@field IsOn boolean
Toggle = {}

---@param source Component
function Toggle:CopyFrom(source) end

---Switches without telling anybody.
---@param on boolean
function Toggle:SetWithoutSignal(on) end

---Toggles of which only one is on.
---@class ToggleGroup
---@overload fun(): ToggleGroup
---@field AllowNone boolean The one that is on may be switched off.
ToggleGroup = {}

---A value on its way to another one. Settings are chained behind the call that made it.
---@class Tween
Tween = {}

---Called at its end, but not when it is stopped.
---@param action fun()
---@return Tween
function Tween:OnComplete(action) end

---So many times in all, 0 without end; with `back` every second time runs backwards.
---@param times integer
---@param back? boolean
---@return Tween
function Tween:Repeat(times, back) end

---Waits before it starts.
---@param seconds number
---@return Tween
function Tween:SetDelay(seconds) end

---@param e Ease|integer
---@return Tween
function Tween:SetEase(e) end

---Stays where it is, without its end; what was to follow does not start.
function Tween:Stop() end

---Starts another tween at its end. Answers that one, for a longer chain.
---@param next Tween
---@return Tween
function Tween:Then(next) end

---Goes on while the scaled time stands still.
---@return Tween
function Tween:UseRealTime() end

---Moves things over time. A tween starts in the frame in which it is made, and ends when its target is destroyed.
---@class Tweens
Tweens = {}

---Changes how much can be seen of a part of the interface, 0 to 1.
---With (source, to, s): Changes how loud a sound is.
---@overload fun(source: AudioSource, to: number, s: number): Tween
---@param group UiGroup
---@param to number
---@param s number
---@return Tween
function Tweens.Fade(group, to, s) end

---@param o SceneObject
---@param to Vec3
---@param s number
---@param world? boolean
---@return Tween
function Tweens.Move(o, to, s, world) end

---On a smooth way from where it is through all points, at an even pace from one to the next.
---@param o SceneObject
---@param points Vec3[]
---@param s number
---@return Tween
function Tweens.MoveAlong(o, points, s) end

---@param o SceneObject
---@param to number
---@param s number
---@param world? boolean
---@return Tween
function Tweens.MoveX(o, to, s, world) end

---@param o SceneObject
---@param to number
---@param s number
---@param world? boolean
---@return Tween
function Tweens.MoveY(o, to, s, world) end

---@param o SceneObject
---@param to number
---@param s number
---@param world? boolean
---@return Tween
function Tweens.MoveZ(o, to, s, world) end

---Turns by so many degrees about each axis: 360 is one full turn.
---@param o SceneObject
---@param euler Vec3
---@param s number
---@return Tween
function Tweens.Rotate(o, euler, s) end

---@param o SceneObject
---@param to Vec3
---@param s number
---@return Tween
function Tweens.Scale(o, to, s) end

---Stops all tweens of a target where they are, without their ends. Answers how many.
---@param target any
---@return integer
function Tweens.Stop(target) end

---@param from number
---@param to number
---@param s number
---@param set fun(obj: number)
---@param target? any
---@return Tween
function Tweens.Value(from, to, s, set, target) end

---The typefaces: upright for words, slanted for numbers that count in a fight.
---@enum Typeface
Typeface = {
  Label = 0,
  Number = 1,
}

---Sprites by short names.
---@class UIAtlasSettings
---@overload fun(sheet: SpriteSheet): UIAtlasSettings
UIAtlasSettings = {}

---@param name string
---@return Sprite?
function UIAtlasSettings:GetSprite(name) end

---A scrolling list that reuses its items; the first child of its object is their pattern. Entries count from 1.
---@class UICircularScrollView: Component
---@overload fun(): UICircularScrollView
---@field onCellButtonClick (fun(arg1: SceneObject, arg2: integer))? An item was clicked; a button inside an item was, which is handed on in the item's place.
---@field onCellClick (fun(arg1: SceneObject, arg2: integer))? An item was clicked; a button inside an item was, which is handed on in the item's place.
---@field onDragEnd (fun())?
UICircularScrollView = {}

function UICircularScrollView:Clear() end

---Shows so many entries from the start; the callback fills an item as its entry comes into sight.
---@param count integer
---@param callBack (fun(arg1: SceneObject, arg2: integer))?
function UICircularScrollView:Init(count, callBack) end

---Fills the items in sight again.
function UICircularScrollView:UpdateList() end

---Answers every press of a pointer with a ring that widens and fades. Its object covers the screen.
---@class UIClickEffect: Component
---@overload fun(): UIClickEffect
UIClickEffect = {}

---Plays the effects below its object inside the interface, where the camera of the canvas draws them.
---@class UIParticle: Component
---@overload fun(): UIParticle
UIParticle = {}

function UIParticle:Play() end

function UIParticle:Stop() end

---Gives effects, which are written in metres, a size in units of the canvas, so that they grow and shrink with it.
---@class UIParticleScale: Component
---@overload fun(): UIParticleScale
---@field UnitsPerMetre number
UIParticleScale = {}

---The root of the interface, below which all views are placed. It sits beside a canvas.
---@class UIRoot: Component
---@overload fun(): UIRoot
---@field Instance UIRoot?
---@field RectTrans LayoutBox
---@field Scaler Canvas
---@field Trans SceneObject
---@field UICameara Camera
---@field m_UICamera Camera
UIRoot = {}

---A picture with slanted sides.
---@class UISkewImage: Component
---@overload fun(): UISkewImage
---@field Picture Image
---@field SkewX number How far the top is pushed to the right, as a share of the height.
UISkewImage = {}

---Shows sprites in turn, in real time.
---@class UISpriteAnimation: Component
---@overload fun(): UISpriteAnimation
---@field Fps number
---@field IsPlaying boolean
---@field Loop boolean
---@field Sprites Sprite[]
UISpriteAnimation = {}

---From the first sprite on.
function UISpriteAnimation:Play() end

function UISpriteAnimation:Stop() end

---What a unit can do, and what can be done to it.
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
  ---To be found by hits that do damage.
  BeTargeted = 8,
  ---Has no effect.
  Block = 9,
  ---To come down from the air.
  Gravity = 10,
  BePush = 11,
  ---To be disturbed by hits from the front.
  BeFaceHurt = 12,
  ---To be disturbed by hits from behind.
  BeBackHurt = 13,
  BeFall = 14,
  ChangeDirection = 15,
  ---To be drawn by a suction field.
  BeAttract = 16,
  ---To lose HP.
  BeDamage = 17,
  BeStun = 18,
  MAX = 19,
}

---The interface as a whole.
---@class Ui
---@field FocusedControl Control? The control that gets the keyboard.
Ui = {}

---Everything that is active below an object, or on all canvases, as text: one line for each object.
---@param root? SceneObject
---@return string
function Ui.Describe(root) end

---The object that stops a pointer at this place of the screen.
---@param screen Vec2
---@return SceneObject?
function Ui.HitTest(screen) end

---The view that an object lies in has been there long enough to be seen. Before that a press was meant for what was there before, and does nothing. A view is whatever lies directly on a canvas.
---@param o SceneObject
---@return boolean
function Ui.IsReadyForInput(o) end

---Shows its children as slides on a ring: dragged past the last one, the first comes again. Let go, it settles on the nearest.
---@class Ui.ScrollRectLoop: Component
---@overload fun(): Ui.ScrollRectLoop
---@field OnSlideChange (fun(obj: integer))? Another slide is nearest to the middle; they count from 1.
---@field Spacing number From one slide to the next, in units of the interface.
---@field Value number Which slide is in the middle: from 0 up to their number, with fractions in between.
---@field Vertical boolean
---@field onValueChanged any
Ui.ScrollRectLoop = {}

function Ui.ScrollRectLoop:Clear() end

---Something that an interface object shows or does within its `Box`.
---@class UiComponent: Component
---@field Box LayoutBox The place of its object.
UiComponent = {}

---Fades its object with all that lies in it, and switches its controls on and off together.
---@class UiGroup: UiComponent
---@overload fun(): UiGroup
---@field Alpha number
---@field Interactable boolean
UiGroup = {}

---@param source Component
function UiGroup:CopyFrom(source) end

---A point or direction in a plane, in single precision.
---@class Vec2
---@overload fun(X: number, Y: number): Vec2
---@field Length number
---@field Normalized Vec2 The same direction with length 1; zero for a vector too short to have a direction.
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

---The point at share `t` of the way from a to b; beyond 0 and 1 it goes on along the line.
---@param a Vec2
---@param b Vec2
---@param t number
---@return Vec2
function Vec2.Lerp(a, b, t) end

---A point or direction in space, in single precision: x right, y up, z ahead.
---@class Vec3
---@overload fun(X: number, Y: number, Z: number): Vec3
---@field Forward Vec3
---@field Length number
---@field Normalized Vec3 The same direction with length 1; zero for a vector too short to have a direction.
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

---The vector at right angles to both: right × up = ahead.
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

---Whether two points are the same but for rounding. The operator == compares exactly.
---@param a Vec3
---@param b Vec3
---@return boolean
function Vec3.IsApproximately(a, b) end

---The point at share `t` of the way from a to b; beyond 0 and 1 it goes on along the line.
---@param a Vec3
---@param b Vec3
---@param t number
---@return Vec3
function Vec3.Lerp(a, b, t) end

---A film. There is no decoder: playing tells so once and ends in the next frame, so that whoever waits for it goes on.
---@class VideoPlayer: Component
---@overload fun(): VideoPlayer
---@field Ended Signal
---@field Location string
---@field Loop boolean
---@field Volume number
VideoPlayer = {}

---@param source Component
function VideoPlayer:CopyFrom(source) end

function VideoPlayer:Play() end

function VideoPlayer:Stop() end

---What a task yields to go on later.
---@class Wait
---@field EndOfFrame Wait After the drawing of this frame, or of the next one for whoever asks then.
---@field FrameBudget Wait Between two pieces of a long job: the next frame, unless this one is paced by real time and has some of it left.
---@field NextFrame Wait The next frame.
Wait = {}

---The end of a call, which is sent now if it was not yet.
---With (request): An asset that is being loaded.
---With (steps): Other steps, done as part of this task.
---With (task): The end of another task, however it ends.
---With (task): Work on other threads. The task goes on whether or not it succeeded.
---@overload fun(request: any): Wait
---@overload fun(steps: any): Wait
---@overload fun(task: Coroutine): Wait
---@overload fun(task: any): Wait
---@param call HttpRequest
---@return Wait
function Wait.For(call) end

---So many seconds of true time.
---@param seconds number
---@return Wait
function Wait.RealSeconds(seconds) end

---So many scaled seconds.
---@param seconds number
---@return Wait
function Wait.Seconds(seconds) end

---The first later frame in which the condition holds.
---@param condition fun(): boolean
---@return Wait
function Wait.Until(condition) end

---The scene: its objects, and the change to another one.
---@class World
---@field Environment SceneEnvironment Sky, fog and light. Scenes set them, code may change them.
---@field MainCamera Camera? The first running camera whose object is tagged "MainCamera".
---@field Roots List<SceneObject>
---@field SceneName string The name of the scene; empty before the first.
World = {}

---The active object at a path of names from the root, such as "UI/UIRoot".
---@param path string
---@return SceneObject?
function World.Find(path) end

---The first active object with a tag.
---@param tag string
---@return SceneObject?
function World.FindByTag(tag) end

---@generic T
---@param type T
---@return T?
function World.FindComponent(type) end

---Puts a scene in place of the current one in the next frame. Root objects that are kept stay, all others go.
---@param scene string
function World.Load(scene) end

---Loads a scene in the background and puts it in place when it is allowed to.
---@param scene string
---@return SceneLoadRequest
function World.LoadAsync(scene) end

---@param value (fun(arg1: string, arg2: string))?
function World.add_SceneChanged(value) end

---@param value (fun(arg1: string, arg2: string))?
function World.remove_SceneChanged(value) end

---What the program calls in the scripts: the table that they register as `CsharpBridge`. Who leaves a function out is not told.
---@class CsharpBridge
---@field BackToLogin? fun() The account was left or changed: show the login.
---@field BattleEndTransitions? fun() Takes the black curtain away.
---@field BattleEquipEffEnabled? fun(): boolean Whether equipment shows its effects.
---@field BattleFashionEffEnabled? fun(): boolean Whether clothes show their effects.
---@field BattleFeedbackSuccess? fun() The server has taken the player's opinion of the battle.
---@field BattleFogViewSetHide? fun() Takes the view of the fog away.
---@field BattleStartTransitions? fun(duration: number, endAlpha: integer) Lets the black curtain come up to endAlpha, from 0 to 1, within so many seconds.
---@field BattleTcpReconnectError? fun(errCode: integer) The server does not let the player back into the battle.
---@field BattleTcpReconnectTimeout? fun(lostMs: integer) The battle's server has not answered for so many ms. BattleManager.ReconnectBattleTcp tries once more to get the link back.
---@field BattleTransitions? fun(duration: number, endAlpha: integer) Takes the black curtain on to endAlpha, from 0 to 1, within so many seconds.
---@field BattleViewPhaseActionShow? fun(isShow: boolean) Shows the battle's view or hides it, while the level shows something else.
---@field BattleViewResetHp? fun() The HP of all players must be shown anew.
---@field BattleViewResetSkill? fun(slot1Id: integer, slot2Id: integer, slot3Id: integer, slot4Id: integer, soltAttackSkillId: integer, soltDodgeSkillId: integer) Nothing calls it.
---@field BattleViewResetSkills? fun(json: string?) The skill page that the buttons show, as JSON.
---@field BattleViewShowForwordTip? fun(value: boolean) The way goes on, to the left or to the right.
---@field BattleViewShowMonsterClearTip? fun() All monsters of the room are slain.
---@field BattleViewShowSlot? fun(slotId: integer) The level shows a slot for the first time.
---@field BattleViewSkillCD? fun(comboId: integer, cdTime: integer) A slot's cooldown begins, of so many ms.
---@field BattleViewSkillCDFinish? fun(comboId: integer) A slot's cooldown is over.
---@field BattleViewSkillCDUpdate? fun(comboId: integer, cdTime: integer, curCdTime: integer) A slot's cooldown of cdTime ms has curCdTime ms left.
---@field BattleViewSkillForbidTime? fun(slotId: integer, timeMs: integer) A slot is blocked for so many ms.
---@field BattleViewStartTick? fun() The fight begins.
---@field BattleViewUpdateComboPhase? fun(slotId: integer, phase: integer, time: integer) A slot's next cast is this phase of its chain, for so many ms.
---@field BattleViewUpdateItem? fun(configId: integer, count: integer, cdTime: integer) The item on its button, its number, and the ms until it can be used again.
---@field BattleViewUpdateSkillGroupPhase? fun(slotId: integer, skillId: integer, time: integer) A slot's next cast is this skill, for so many ms.
---@field BattleViewUpdateSkillJoystick? fun(slotId: integer, minAngle: integer, maxAngle: integer, joyType: integer, canDrag: boolean) How a slot's skill is aimed: the least and greatest angle in degrees, the kind of the stick, and whether it can be dragged.
---@field BubbletShowSlot? fun(slotId: integer) The level points at a slot.
---@field CheckAutoFightKey? fun() The fight has begun: the hero may begin to fight by itself, if the player has chosen so.
---@field CheckBattle_C2S? fun(msg: integer) A message has gone to the server: its number.
---@field CheckBattle_S2C? fun(msg: integer) A message has come from the server: its number.
---@field ClickStartExplore? fun() Nothing calls it.
---@field CollectAllGC? fun() A good moment to free memory.
---@field DestroyView? fun(viewName: string?) Closes a view.
---@field DoFinishBattle? fun() The battle is judged: show its result.
---@field EndBattleViewTicking? fun() The fight is over.
---@field EnterBattleScene? fun(levelConfigId: integer, sceneConfigId: integer) A room is entered.
---@field EnterGameBattle? fun() A battle begins to load.
---@field EnterGameCity? fun() The player no longer watches a battle.
---@field EnterGameHangup? fun() Nothing calls it.
---@field EnterGameJump? fun() The battle editor begins to play its record.
---@field GameBattleBackCity? fun() Nothing calls it.
---@field GameEquipChangeWeaponComponentPos? fun(componentIndex: integer, posX: number, posY: number, posZ: number) Nothing calls it.
---@field GetConfigVersion? fun(): string The version of the tables. Empty when the scripts name none, since a message cannot carry a nil text.
---@field GetLanguage? fun(key: string): string? The text of a language key; nil when the scripts know none.
---@field GetOtherSupport? fun(percent: number) How far the vote leans to the red team, from -1 to 1.
---@field GetRoleId? fun(): int64|integer The player's role.
---@field GetRoleServerId? fun(): integer The server of the player's role.
---@field GetTodaySChampion? fun(): integer The boss that the player has chosen at the conference.
---@field GiveUpBattle? fun() The battle is left without a result.
---@field GuideCombo? fun(step: integer) Asks the player for a chain of attacks, at this step; 0 for no longer.
---@field GuideMove? fun(isShow: boolean) Asks the player to move, or no longer.
---@field HideClickRemoveBearUI? fun() Only scripts call it, through PandoraSystem.
---@field HideDialogView? fun(dialogId: integer) A dialogue is over, for all players.
---@field HideExploreTip? fun() Nothing calls it.
---@field HideInteractionKeyTip? fun() The hero no longer stands before something that it can use.
---@field HideManualFightBtn? fun() Nothing calls it.
---@field HideNeedBallColor? fun(uid: string?) Only scripts call it, through PandoraSystem.
---@field HidePvpWait? fun() The wait before the fight is over.
---@field HideRssItemAndInspireItem? fun() The warning of a boss is over.
---@field HideSoftCount? fun() The hero has no soft cancels.
---@field HideSupportBuff? fun() The vote for the buff is over and its result was shown.
---@field HideView? fun(viewName: string?) Hides a view.
---@field HighPostEnabled? fun(): boolean Whether the picture is to be improved as well as possible.
---@field IsGameState? fun(state: string?): boolean Nothing calls it.
---@field IsSuccClickRemoveBear? fun(isSucc: boolean) Only scripts call it, through PandoraSystem.
---@field IsViewShow? fun(viewName: string?): boolean Whether a view is shown.
---@field LuaGc? fun() A good moment for the scripts to let go of what they no longer need.
---@field OnReceiveAdvertisingId? fun(oaidStr: string) The platform has told its identifier. An error of the script reaches the caller.
---@field ParsePandoraConfig? fun(id: integer): integer[]? Nothing calls it.
---@field PauseBattleViewTicking? fun(isPause: boolean) The fight stands still for a dialogue, or goes on.
---@field PickUpItem? fun(type: integer, configId: integer, num: integer) The player has picked something up.
---@field PostProcessEnabled? fun(): boolean Whether the picture is to be improved after it was drawn.
---@field PracticeOver? fun(isReportDue: boolean) The training is over. Without an argument the player has ended it; else it tells whether the numbers are still to be shown.
---@field Pvp3RoundResult? fun(result: integer) A round between two teams is over: 1 when the red one has won, 2 when the blue one has, else 0.
---@field ReceiveKeycodeEvent? fun(cmd: InputCmd, status: InputStatus) A key of `InputCmd` has changed to an `InputStatus`.
---@field ReceiveSDKCallback? fun(eventID: integer, eventValue: integer, eventDesc: string) The channel reports an event. An error of the script reaches the caller.
---@field ReceiveTolvoTalkCallback? fun(eventType: integer, errorCode: integer, channelId: string, param: string) The voice chat reports an event. An error of the script reaches the caller.
---@field RefreshTrajectoryChange? fun(num: integer) How many changed projectiles the hero still has.
---@field ResetPvpUIData? fun() A round between players begins: the views start afresh.
---@field ResetZZJS? fun() The player has bound a skill to the attack button that it has unlearned.
---@field SceneEffectEnabled? fun(): boolean Whether the stage shows its effects.
---@field SceneFogEnabled? fun(): boolean Whether the stage shows its fog.
---@field SelfBeHit? fun(num: int64) How often the player was hit in this battle.
---@field SelfReborn? fun(num: int64) How often the player has come back to life in this battle.
---@field SendGuideEvent? fun(eventName: string?, param: string?) The guide may want to know: an event and its parameter.
---@field SendLogicEventWithArgs? fun(eventType: string, ...: any) Tells the scripted interface that something happened.
---@field SendToOpenViewWithArgs? fun(eventType: string, viewName: string, ...: any) Hands a request to a view, which the scripts open for it.
---@field SetAutoShengYuan? fun(isAuto: boolean) After this battle the next run begins by itself.
---@field SetBattleViewProtectSign? fun(entityId: integer, type: integer, isShow: boolean, num: number) Marks on a hero's HP bar, at a share from 0 to 1, where it becomes safe from further hits: type 0 in the air, 1 on the ground, 2 on its feet.
---@field SetCustomDownTime? fun(isShow: boolean, time: integer) Shows a clock of a script's own, with so many ms left, or hides it.
---@field SetEntityBuffSysMechDisable? fun(entityId: integer, hash: integer, isDisable: boolean, disableTip: string?) Greys the icon of SetHeroBuffSysMech, with another tip, or gives it back.
---@field SetGreedChestBox? fun(entityId: integer) The chest of greed stands in the room.
---@field SetHeroBuffSysMech? fun(entityId: integer, hash: integer, icon: string?, tip: string?) Shows an icon by a hero's bar, with a tip. The hash names it.
---@field SetKillMonsterNum? fun(num: integer, count: integer) How many monsters of how many are slain.
---@field SetLoadFinished? fun() The battle is loaded.
---@field SetLoadProgress? fun(progress: integer) How far this client has loaded, from 0 to 100.
---@field SetManualBreakTip? fun(slotId: integer, isShow: boolean) Whether another press of the button breaks off the skill.
---@field SetRecordPlayers? fun(...: any) The names of all players of the record that begins to play.
---@field SetRoomDownTime? fun(isShow: boolean, time: integer) Shows the room's clock, with so many ms left, or hides it.
---@field SetSlotVisible? fun(slotId: integer, isVisible: boolean, duration: integer) Shows or hides a button for so many ms, or for good with -1.
---@field SetSoftSkillImg? fun(img: string?) The picture that stands for soft cancels.
---@field SetViewInteractable? fun(viewName: string?, interactable: boolean) Whether a view can be used.
---@field ShowBossTip1? fun(content: string?) Shows a text about a boss; content is its language key.
---@field ShowClickRemoveBearUI? fun(totaleTime: integer) Only scripts call it, through PandoraSystem.
---@field ShowComMsgView? fun(title: string?, content: string?, okCallback: (fun())?, cancelCallback: (fun())?) Nothing calls it.
---@field ShowCountDownRaid? fun(countTime: integer) Shows a count-down of so many seconds.
---@field ShowCountTimeWoodenMan? fun(uid: string?, totalTime: integer, isShow: boolean) Only scripts call it, through PandoraSystem.
---@field ShowDialogView? fun(dialogId: integer) Begins a dialogue.
---@field ShowDownSilentTips? fun(size: integer) Nothing calls it.
---@field ShowDropEquip? fun(id: integer, name: string?) A player has found this equipment.
---@field ShowErrorPop? fun(content: string?) A battle cannot begin or go on. The content is a language key, or "enterBattleFailed".
---@field ShowFastTip? fun(isShow: boolean) Nothing calls it.
---@field ShowGuideTip? fun(isShow: boolean, tipId: integer) Shows a tip of the guide or hides it.
---@field ShowHeroBuffSysMech? fun(entityId: integer, hash: integer, isShow: boolean) Shows or hides the icon of SetHeroBuffSysMech.
---@field ShowInteractionKeyTip? fun(t: SceneObject?, opType: integer) The hero stands before something that it can use.
---@field ShowMonsterDescTip? fun(type: integer, desc: string?, time: integer) Shows a text about a monster for so many ms.
---@field ShowNeedBallColor? fun(uid: string?, totalTime: integer, idx: integer) Only scripts call it, through PandoraSystem.
---@field ShowNeedBallColorEffect? fun(uid: string?, finish: boolean, time: integer) Only scripts call it, through PandoraSystem.
---@field ShowNormalTip? fun(text: string?) Shows a text.
---@field ShowPromotionViewWithData? fun(listMonsterId: string?) The bosses of the conference, as JSON.
---@field ShowPvpWait? fun(time: integer) The fight begins in so many ms.
---@field ShowShenYuanAgainSelect? fun(isShow: boolean, second: integer) Enough players wait in the portal to the next run, which begins in so many seconds, or no longer.
---@field ShowShenYuanAgainTip? fun(isShow: boolean, roleName: string?) A player waits in the portal to the next run, or no longer.
---@field ShowSkillActiveEff? fun(slotId: integer, isShow: boolean) Lights up a button, or no longer.
---@field ShowSoftCount? fun(count: integer) How many soft cancels the hero has.
---@field ShowSupportBuff? fun(buffId: integer, time: integer, camp: integer) Those who watch may vote for a buff in so many ms. The camp is that of their side.
---@field ShowTimeSpaceGateUI? fun(totaleTime: integer) Nothing calls it.
---@field ShowView? fun(viewName: string?) Shows a view.
---@field SkillActionUIAlphe? fun(listPos: System.IntList, alphe: number) How opaque the buttons at some places are, from 0 to 1.
---@field SnatchBuffResult? fun(result: integer, buffId: integer, time: integer, bSelfInBattle: boolean) The vote for the buff is over: 1 when the red team gets it, 2 when the blue one does, else 0, and for how many ms.
---@field StartSupportBuff? fun(time: integer) The vote for the buff runs for so many ms.
---@field TeamAllDeadCountdown? fun(seconds: integer) All players are dead, and the battle is lost in so many seconds; 0 ends that.
---@field UpdateClickRemoveBearUI? fun(progress: integer, totale: integer) Only scripts call it, through PandoraSystem.
---@field UpdateFigherLoadingProgress? fun(roleId: string, progress: integer) How far a player has loaded, from 0 to 100.
---@field UpdateHangupViewAutoFight? fun() Nothing calls it.
---@field UpdateMonsterTotalHurt? fun(hurt: string, msHurt: string) The damage of the training, as a whole and in a second.
---@field UpdatePassPhase? fun(passPhase: integer) How many phases the players have come through.
---@field UpdateSkillFreeingSkillJoyCanUse? fun(soltId: integer, canUse: boolean, joyType: integer) Whether a skill that is being cast can be aimed, and the kind of the stick.
---@field UpdateSlotSkillStatus? fun(slotIds: System.IntList, statusList: System.BoolList) Which skills can be cast, slot by slot.
---@field UpdateTavrenEnergy? fun(roleId: int64, currLine: integer, maxLine: integer, bean: integer) The energy of a side in the tavern: its line of so many, and its beans.
---@field UpdateTavrenSkillStatus? fun(slotIds: System.IntList, statusList: System.BoolList) Which of the tavern's special skills can be cast, slot by slot.
---@field UpdateTimeSpaceGateUI? fun(uid: string?, progress: integer, totaleTime: integer) Only scripts call it, through PandoraSystem.
---@field UpdateTimeUICountdown? fun(uid: string?, isShow: boolean, progress: integer, totaleTime: integer, info: string?, idx: integer) Only scripts call it, through PandoraSystem.
---@field UpdateWatchNum? fun(watchNum: integer) How many watch this battle.
---@field UpdateWoodenMan? fun(uid: string?, num: integer) Only scripts call it, through PandoraSystem.
---@field WatchBattleTcpReconnectTimeout? fun(lostMs: integer) The same for the link to a watched battle.

---The events that the program tells all views, by the names of their handlers. Most else that views hear are functions of the bridge.
---@alias ViewEvent
---| "PauseBattle" # The battle stands still. No arguments.
---| "ResumeBattle" # The battle goes on. No arguments.
---| "FinishBattleBlackScreen" # The black screen before a room is gone. One argument: whether the battle begins.
---| "BeginBattleSceneTransfer" # The party leaves a room for the next one. No arguments.
---| "FinishBattleSceneTransfer" # The party has come into the next room. No arguments.
---| "BossCome" # A boss has come. No arguments.
---| "Battle_HpChange" # The HP or the shields of a hero have changed. 4 arguments: role, HP, max HP, shields.
---| "Battle_HeroDead" # A hero has died. One argument: role.
---| "Battle_HeroRebirth" # A hero lives again. One argument: role.
---| "Battle_HeroLeave" # A player has left the battle. 2 arguments: role, its name or nil.
---| "Battle_HeroBanBuff" # A hero has a buff that eats up its HP. One argument: role.
---| "Battle_ResetHpColor" # It has none of these any more. One argument: role.
---| "Battle_HeroAddBuff" # A hero has got a buff with an icon. 3 arguments: role, buff, skill.
---| "Battle_HeroRemoveBuff" # A hero has lost a buff with an icon. 3 arguments: role, buff, skill.
---| "Battle_HeroBuffIconPlay" # A buff with an icon is nearly over. 3 arguments: role, buff, skill.
---| "Battle_HeroBuffIconStop" # It lasts longer again. 3 arguments: role, buff, skill.
---| "Battle_UpdateAngry" # The rage of a hero has changed. 2 arguments: role, share of the bar.
---| "Battle_StartAngry" # The rage of a hero begins. 2 arguments: role, share of the bar.
---| "Battle_EndAngry" # The rage of a hero is over. 2 arguments: role, share of the bar.
---| "Battle_UpdatePandora30211" # A script calls the function of PandoraSystem of this name. 3 arguments: most, cooldown in ms, unit.
---| "Battle_UpdatePandora30213" # A script calls the function of PandoraSystem of this name. One argument: ms.
---| "UpdateJoystickMovePos" # The hero stands still and no longer follows the stick as it was held. No arguments.
---| "BattleFpsLow" # Frames come slowly. No arguments.
---| "ShowBattleSysMechTip" # The player wants to read about a mechanism of the boss. 2 arguments: place on the stage, text.
---| "HideBattleSysMechTip" # The player has read enough of it. No arguments.
---| "ShowRevivePopView" # The player's hero has died and can be revived. One argument: whether nobody else is left.
---| "ShowConfirmNextStepsView" # A level asks whether the party goes on. One argument: an empty text.

-- These kinds have no table: scripts write their numbers.

---@alias AvoidDirection
---| 0 # Beside
---| 1 # Below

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
