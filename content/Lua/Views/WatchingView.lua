-- Lets a fallen player who watches the others rise after all, for as long as an ember can raise him.
local Menu = require "Ui.Menu"
local Session = require "App.Session"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Watching = View.define { layout = "Watching" }

function Watching:open()
  self.rise, self.entries = self:find("Rise"), Menu.new()
  self.entries:add(self.rise, function() Views.show("RevivePopView") end)
end

-- When all have fallen, the battle asks by itself. A talk has the keys and the place alone, and the end comes without buttons.
function Watching:update()
  local manager = BattleManager.Instance
  local canRise = manager:GetRebirthCoinNum() > 0 and manager:GetLevelRebornLeftCount() > 0
    and not Session.battle.fallenUntil and not Views.isShown("Dialogue") and Views.isShown("BattleView")
  self.rise.Active, self.menu = canRise, canRise and self.entries or nil
end

function Watching.on:Battle_HeroRebirth(roleId)
  if tostring(roleId) == tostring(Session.roleId()) then Views.close("Watching") end
end

return Watching
