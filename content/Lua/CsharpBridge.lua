-- Defines the Lua functions that C# code calls by name.
local EditorSkills = require "App.EditorSkills"
local Greed = require "App.Greed"
local Options = require "App.Options"
local Session = require "App.Session"
local Text = require "Ui.Text"
local Views = require "Ui.Views"

---@type CsharpBridge
local Bridge = {}

local function defineAll(names, createFunction)
  for name in names:gmatch("%S+") do Bridge[name] = createFunction(name) end
end

-- Queries

Bridge.GetLanguage = Text.find
Bridge.IsViewShow = Views.isVisible
function Bridge.GetConfigVersion() return GameApi.GetConfigVersion() end
function Bridge.GetRoleId() return Session.getRoleId() end
function Bridge.GetTodaySChampion() return require("Views.Modes.ConferenceView").champion end
function Bridge.IsGameState(state) return state == (Session.battle and "Battle" or "Title") end

defineAll("PostProcessEnabled HighPostEnabled SceneEffectEnabled SceneFogEnabled BattleEquipEffEnabled BattleFashionEffEnabled", function(option)
  return function() return Options.isOn(option) end
end)

-- Battle flow

Bridge.DoFinishBattle = Session.finish
Bridge.GiveUpBattle = Session.exitBattle
Bridge.EnterGameJump = Session.prepareEditorReplay
Bridge.WriteDefaultEditorSkills = EditorSkills.writeDefaults
Bridge.ShowErrorPop = Session.fail
Bridge.EnterGameCity = Session.finishPlayback
Bridge.SetGreedChestBox = Greed.reset
function Bridge.SetLoadFinished() Views.hide("Loading") end
function Bridge.BattleTcpReconnectError() Session.fail("Error_LinkLost") end
Bridge.BattleTcpReconnectTimeout = Session.reconnect
Bridge.WatchBattleTcpReconnectTimeout = Session.reconnect
Bridge.CheckBattle_S2C = Session.onEntryReply

function Bridge.EnterGameBattle()
  Session.onLoadingStarted()
  Views.notify("EnterGameBattle")
end

function Bridge.SetHeroBuffSysMech(entityId, hash, icon, tip)
  local mechanism = Session.findMechanism(entityId, hash) or Session.addMechanism(entityId, hash)
  mechanism.icon, mechanism.tip = icon, tip
  Views.notify("MechanismChanged", mechanism)
end

function Bridge.SetEntityBuffSysMechDisable(entityId, hash, isDisabled, disabledTip)
  local mechanism = Session.findMechanism(entityId, hash)
  if not mechanism then return end
  mechanism.isDisabled, mechanism.disabledTip = isDisabled, disabledTip
  Views.notify("MechanismChanged", mechanism)
end

function Bridge.ShowHeroBuffSysMech(entityId, hash, isShown)
  local mechanism = Session.findMechanism(entityId, hash)
  if not mechanism then return end
  mechanism.isHidden = not isShown
  Views.notify("MechanismChanged", mechanism)
end

function Bridge.PickUpItem(kind, id, count)
  local name = Text.get(GameApi.GetDropNameKey(kind, id) or "Item_Unknown")
  Session.addDrop(name, count)
  Views.notify("ItemPickedUp", name, count)
end

-- Returns to the title screen and logs the player in again. Called when the store account changes or the player leaves the battle editor.
function Bridge.BackToLogin()
  GameSdkManager.LogoutSDK(true)
  Session.showTitle()
end

-- Views

-- Shows the view with the given name. NetConnectView is never shown, because this game uses the loading screen instead.
function Bridge.ShowView(name)
  if name ~= "NetConnectView" then Views.show(name) end
end

function Bridge.HideView(name)
  -- If spectating fails, the C# code only hides NetConnectView and does not report an error. Report the error here.
  if name == "NetConnectView" and Session.battle and Session.battle.isLive then Session.fail("Error_NothingToWatch") end
  Views.hide(name)
end

Bridge.DestroyView = Views.close
Bridge.SetViewInteractable = Views.setInteractable
Bridge.SendLogicEventWithArgs = Views.notify
function Bridge.BattleFogViewSetHide() Views.hide("BattleFogView") end
function Bridge.BattleViewPhaseActionShow(isShown) Views.setVisible("BattleView", isShown) end
function Bridge.BattleStartTransitions(...) Views.show("ScreenFade"):fade(...) end
function Bridge.ShowSupportBuff(...) Views.show("Support"):begin(...) end
function Bridge.HideSupportBuff() Views.hide("Support") end
function Bridge.ShowPromotionViewWithData(champions) Views.show("Conference"):begin(champions) end
function Bridge.ShowDialogView(id) Views.show("Dialogue"):begin(id) end

-- Called by actions in level files. Shows a message to players who have to look for the remaining enemies in the other scene layer.
function Bridge.ShowTipIfLayerIsClear(text)
  if GameApi.AreEnemiesOnlyInHiddenLayer() then Bridge.ShowBossTip1(text) end
end

function Bridge.ShowGuideTip(isShown, id)
  if isShown then Views.show("GuideTip"):begin(id) else Views.notify("HideGuideTip", id) end
end

-- Shows a view, and then calls the handler named by "request" in all open views.
function Bridge.SendToOpenViewWithArgs(request, name, ...)
  -- This game has no BattleSysMechTipView. The Notices view shows its tips instead.
  if name ~= "BattleSysMechTipView" then Views.show(name) end
  Views.notify(request, ...)
end

function Bridge.ReceiveKeycodeEvent(command, status)
  if command == InputCmd.BackOrSetting and status == InputStatus.Down then Views.goBack() end
end

-- Each function calls the handlers with the same name in all open views and their parts. HideSkillSlots is called by actions in level files, and the others are
-- called from C#.
defineAll([[
  SetLoadProgress UpdateFigherLoadingProgress BattleTransitions BattleEndTransitions
  BattleViewStartTick PauseBattleViewTicking HideDialogView EndBattleViewTicking BattleViewResetHp CheckAutoFightKey
  TeamAllDeadCountdown ShowPvpWait HidePvpWait SetRoomDownTime SetCustomDownTime ShowCountDownRaid ShowShenYuanAgainSelect
  UpdateWatchNum SetRecordPlayers

  BattleViewResetSkills UpdateSlotSkillStatus ShowSkillActiveEff BattleViewSkillCD BattleViewSkillCDUpdate BattleViewSkillCDFinish
  BattleViewUpdateComboPhase BattleViewUpdateSkillGroupPhase SetSlotVisible BattleViewSkillForbidTime SetManualBreakTip
  BattleViewUpdateSkillJoystick UpdateSkillFreeingSkillJoyCanUse SkillActionUIAlphe BattleViewUpdateItem
  BattleViewShowSlot BubbletShowSlot HideSkillSlots GuideMove GuideCombo

  ShowNormalTip ShowBossTip1 ShowMonsterDescTip ShowDropEquip ShowShenYuanAgainTip SetKillMonsterNum
  BattleViewShowMonsterClearTip BattleViewShowForwordTip ShowInteractionKeyTip HideInteractionKeyTip
  SetBattleViewProtectSign

  ResetPvpUIData Pvp3RoundResult StartSupportBuff SnatchBuffResult GetOtherSupport UpdateTavrenEnergy UpdateTavrenSkillStatus
  UpdateMonsterTotalHurt PracticeOver UpdatePassPhase
]], function(name)
  return function(...) Views.notify(name, ...) end
end)

-- A no-op stub for functions that C# code calls but this game does not need. Callers that expect a return value get the default value of the return type.
local function doNothing() end

defineAll([[
  GetRoleServerId ParsePandoraConfig OnReceiveAdvertisingId ReceiveSDKCallback ReceiveTolvoTalkCallback
  LuaGc CollectAllGC EnterBattleScene CheckBattle_C2S BattleFeedbackSuccess SendGuideEvent ShowComMsgView
  GameBattleBackCity
  BattleViewResetSkill ResetZZJS ShowSoftCount HideSoftCount SetSoftSkillImg RefreshTrajectoryChange SelfBeHit SelfReborn HideRssItemAndInspireItem
  SetAutoShengYuan
  EnterGameHangup ShowFastTip UpdateHangupViewAutoFight HideExploreTip HideManualFightBtn ClickStartExplore
  GameEquipChangeWeaponComponentPos ShowDownSilentTips
  ShowCountTimeWoodenMan UpdateWoodenMan ShowNeedBallColor ShowNeedBallColorEffect HideNeedBallColor
  ShowClickRemoveBearUI HideClickRemoveBearUI UpdateClickRemoveBearUI IsSuccClickRemoveBear
  ShowTimeSpaceGateUI UpdateTimeSpaceGateUI UpdateTimeUICountdown
]], function() return doNothing end)

return Bridge
