-- The main battle view with the clock, the pause button and the auto-battle button. Child views handle everything else.
local BuffBar = require "Views.Battle.BuffBar"
local FirstTimeHints = require "Views.Battle.FirstTimeHints"
local SpectatorBadge = require "Views.Battle.SpectatorBadge"
local BattleControls = require "Views.Battle.BattleControls"
local PartyStatus = require "Views.Battle.PartyStatus"
local Session = require "App.Session"
local LevelHud = require "Views.Battle.LevelHud"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Battle = View.define { layout = "BattleView", keepWhenHidden = true }

local AUTO_HEAL_PERCENT = 40 -- HP percentage below which a hero in auto-battle drinks tea
local BELOW_ENDLESS, BELOW_CONFERENCE = Vec2(30, -250), Vec2(30, -166) -- positions of the allies' status bars below the panel of the mode

function Battle:open()
  self.manager, self.clock = BattleManager.Instance, self:getLabel("Clock")
  self:addPart(PartyStatus)
  self:addPart(BuffBar, "Hero/Buffs")
  self:addPart(Session.isSpectator() and SpectatorBadge or BattleControls)
  if not Session.isSpectator() then self:addPart(FirstTimeHints) end
  self:addPart(LevelHud)
  if GameApi.IsPvp() then self:showVersusLayout() end
  if not Session.isSpectator() then Views.show("Waiting") end
  if self.manager:IsSelfTrain() and not Session.isSpectator() then Views.show("Training") end
  if self.manager:IsEndlessLevel() then
    self:moveTeam(BELOW_ENDLESS)
    Views.show("Endless")
  elseif self.manager:IsDragonConferenceLevel() then
    self:moveTeam(BELOW_CONFERENCE)
  end
  self:onClick("BtnPause", function() self:back() end)
  self:onClick("BtnAuto", function() self:setAutoFight(not self.manager.IsAutoFight) end)
end

function Battle:moveTeam(position) self:find("Team"):Get(LayoutBox).Offset = position end

-- Opens the Versus view and makes room for it. Hides the clock, because the Versus view has its own.
function Battle:showVersusLayout()
  self.clock.SceneObject.Active = false
  self:find("BtnPause"):Get(LayoutBox).Offset = Vec2(-34, -178)
  self:find("BtnAuto"):Get(LayoutBox).Offset = Vec2(-92, -178)
  Views.show("Versus")
end

function Battle:onClick(path, action)
  self:find(path):Get(Button).Click:Add(function()
    Ui.FocusedControl = nil -- otherwise the confirm key would press the button again
    action()
  end)
end

function Battle:setAutoFight(isOn)
  self.manager.IsAutoFight = isOn
  self.manager:SetAutoFight(isOn)
  self:setAutoHeal(isOn)
  self:find("BtnAuto/On").Active = isOn
  self.requestedAutoFight = isOn
end

-- Lets the hero drink tea during auto-battle. Afterwards, restores the player's own setting, which may also let the hero drink by himself.
function Battle:setAutoHeal(isOn)
  if isOn then
    self.ownHealSetting = self.ownHealSetting or { self.manager:CanAutoUseHpItem(), self.manager:GetAutoUsePercent() }
    self.manager:SetAutoUseHpItem(true, AUTO_HEAL_PERCENT)
  elseif self.ownHealSetting then
    self.manager:SetAutoUseHpItem(unpack(self.ownHealSetting))
    self.ownHealSetting = nil
  end
end

-- Applies the auto-battle setting to the current hero. Must be called at the start of each round, because the hero may have changed.
function Battle:reapplyAutoFight()
  if self.manager.IsAutoFight or self.requestedAutoFight ~= nil then self:setAutoFight(self.manager.IsAutoFight) end
end

Battle.on.CheckAutoFightKey = Battle.reapplyAutoFight

function Battle:back()
  Views.show("Pause").isOverTip = self.isPaused and Views.isVisible("GuideTip")
  if self.manager:CanLocalPause() or self.manager:IsRecordEntrance() then self.manager:Pause(true) end
end

-- Opens the pause menu, unless it is open already or a tutorial tip has paused the battle. Waits one frame, because a tip may still open in the current frame.
function Battle.on:PauseBattle()
  self.isPaused = true
  Frames:Run(function()
    coroutine.yield()
    local isPausedByTip = Views.isVisible("GuideTip") and not GameApi.IsPausedByServer()
    if not self.isPaused or not self.root.IsAlive or isPausedByTip or Views.isVisible("Pause") then return end
    Views.show("Pause").closesOnResume = true
  end)
end

function Battle.on:ResumeBattle() self.isPaused = false end
function Battle.on:BattleViewStartTick() self.isTicking = true end
function Battle.on:EndBattleViewTicking() self.isTicking = false end

function Battle.on:PauseBattleViewTicking(isTalking)
  self.root:GetOrAdd(UiGroup).Alpha = isTalking and 0 or 1
  if not isTalking then self:reapplyAutoFight() end
end

-- Opens the revival panel when all players are defeated, even if the local player has already declined to revive.
function Battle.on:TeamAllDeadCountdown(seconds)
  Session.battle.defeatAt = seconds > 0 and self.manager:GetBattleTime() + seconds * 1000 or nil
  if seconds == 0 or Session.isSpectator() or Views.isVisible("RevivePopView") then return end
  Views.show("RevivePopView")
end

function Battle:update()
  local second = self.isTicking and math.floor(self.manager:GetBattlePastTime() / 1000)
  if not second or second == self.second then return end
  self.second, self.clock.Text = second, Text.formatTime(second * 1000)
end

-- Hides the tooltip of a battle mechanic when the view closes.
function Battle:close()
  Views.notify("HideBattleSysMechTip")
end

return Battle
