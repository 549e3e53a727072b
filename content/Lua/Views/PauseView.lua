-- The pause menu. It pauses single-player battles, but multiplayer battles continue behind it.
local Menu = require "Ui.Menu"
local Session = require "App.Session"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Pause = View.define { layout = "Pause", isModal = true }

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
  self:fadeIn()
  self:popIn("Panel")
end

-- The first press asks for confirmation, and the second forfeits the battle.
function Pause:giveUp()
  if self.isConfirming then return BattleManager.Instance:FlowGiveUp() end
  self.isConfirming = true
  self.root.Active = false
  self.root.Active = true
  self:setText("Panel/GiveUp/Text", Text.get("Pause_GiveUpNow"))
  self:popIn("Panel/GiveUp")
end

-- Resumes the battle, unless a tutorial tip has paused it.
function Pause:back()
  Views.close("Pause")
  if not (self.isOverTip and Views.isVisible("GuideTip")) then BattleManager.Instance:Pause(false) end
end

-- Closes the menu if it has opened because the server paused the battle, and not because the player pressed the pause key.
function Pause.on:ResumeBattle()
  if self.closesOnResume then Views.close("Pause") end
end

Pause.onAutoPlay = Pause.back

return Pause
