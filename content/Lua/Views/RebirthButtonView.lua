-- A button that reopens the revival panel. It is shown to defeated players who have declined to revive.
local Menu = require "Ui.Menu"
local Session = require "App.Session"
local View = require "Ui.View"
local Views = require "Ui.Views"

local RebirthButton = View.define { layout = "RebirthButton" }

function RebirthButton:open()
  self.button, self.buttonMenu = self:find("Rise"), Menu.new()
  self.buttonMenu:add(self.button, function() Views.show("RevivePopView") end)
end

-- Hides the button if no revival is possible. Also hides it when all players are defeated, because the revival panel then opens automatically.
function RebirthButton:update()
  local manager = BattleManager.Instance
  local canRebirth = manager:GetRebirthCoinNum() > 0 and manager:GetLevelRebornLeftCount() > 0
    and not Session.battle.defeatAt and not Views.isVisible("Dialogue") and Views.isVisible("BattleView")
  self.button.Active, self.menu = canRebirth, canRebirth and self.buttonMenu or nil
  self.root.Active = canRebirth -- a view that becomes visible again ignores input for a moment, such as the last key press for a dialogue
end

function RebirthButton.on:Battle_HeroRebirth(roleId)
  if tostring(roleId) == tostring(Session.getRoleId()) then Views.close("RebirthButton") end
end

return RebirthButton
