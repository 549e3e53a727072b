-- The pause menu. It pauses single-player battles, but multiplayer battles continue behind it. If the server pauses a battle, the menu opens by itself and stays
-- open until the server resumes the battle.
local Menu = require "Ui.Menu"
local Session = require "App.Session"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Pause = View.define { layout = "Pause", isModal = true }

local MAX_DOUBLE_CLICK_TIME = 0.55 -- seconds

function Pause:open()
  self.menu = Menu.new()
  self.menu:add(self:find("Panel/Resume"), function() self:back() end)
  self.menu:add(self:find("Panel/Settings"), function() Views.show("Settings") end)
  local isPlayed = not Session.isSpectator() and not GameUtil.BATTLE_EDITOR
  if isPlayed then self:addKeyHints("Keys/Hint") end
  if isPlayed and not BattleManager.Instance:IsSelfTrain() then
    self.menu:add(self:find("Panel/GiveUp"), function() self:giveUp() end)
  else -- there is no progress to lose, so no confirmation is required
    self:setText("Panel/GiveUp/Text", Text.get("Result_Leave"))
    self.menu:add(self:find("Panel/GiveUp"), Session.showTitle)
  end
  self:showHeading()
  self:fadeIn()
  self:popIn("Panel")
end

function Pause:showHeading()
  local manager = BattleManager.Instance
  local key = GameApi.IsPausedByServer() and "Pause_ByServer" or (manager:CanLocalPause() or manager:IsRecordEntrance()) and "Pause_Heading" or "Pause_GoesOn"
  self:setText("Panel/Heading", Text.get(key))
end

-- The first press asks for confirmation, and the second forfeits the battle.
function Pause:giveUp()
  if self.isConfirming then return BattleManager.Instance:FlowGiveUp() end
  self.isConfirming = true
  Ui.DelayInput(self.root, MAX_DOUBLE_CLICK_TIME)
  self:setText("Panel/GiveUp/Text", Text.get("Pause_GiveUpNow"))
  self:popIn("Panel/GiveUp")
end

-- Resumes the battle, unless a tutorial tip has paused it. If the server has paused it, the menu closes as soon as the server resumes the battle.
function Pause:back()
  if GameApi.IsPausedByServer() then
    self.closesOnResume = true
    return
  end
  Views.close("Pause")
  if not (self.isOverTip and Views.isVisible("GuideTip")) then BattleManager.Instance:Pause(false) end
end

Pause.on.PauseBattle = Pause.showHeading

-- Closes the menu if it has opened by itself, but not if the player has opened it.
function Pause.on:ResumeBattle()
  if self.closesOnResume then Views.close("Pause") else self:showHeading() end
end

Pause.onAutoPlay = Pause.back

return Pause
