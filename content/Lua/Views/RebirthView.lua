-- Offers the fallen hero an ember of return.
local Menu = require "Ui.Menu"
local Session = require "App.Session"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Rebirth = View.define { layout = "Rebirth" }

local NAME = "RevivePopView"
local TIME_ALONE = 10000 -- ms, as the battle counts them for a single player

function Rebirth:open()
  local manager = BattleManager.Instance
  self.coins = manager:GetRebirthCoinNum()
  self.left, self.seconds = self:picture("Panel/Time/Left"), self:label("Panel/Time/Seconds")
  self:write("Panel/Coins", Text.get("Rebirth_Coins", self.coins, manager:GetLevelRebornLeftCount()))
  self.menu = Menu.new()
  self:find("Panel/Rise").Active = self.coins > 0
  if self.coins > 0 then self.menu:add(self:find("Panel/Rise"), function() self:rise() end) end
  self.menu:add(self:find("Panel/Refuse"), function() self:refuse() end)
  self:fadeIn()
  self:pop("Panel")
end

-- The battle hides the view when the ember is used.
function Rebirth:rise()
  BattleManager.Instance:RebirthPlayer(Session.roleId())
end

function Rebirth:refuse()
  Views.close(NAME)
  BattleManager.Instance:CancelRebirth()
end

function Rebirth:answer()
  if self.coins > 0 then self:rise() else self:refuse() end
end

function Rebirth:countDown(ms)
  self.length, self.ends = ms, ms > 0 and BattleManager.Instance:GetBattleTime() + ms or nil
  self.left.Amount, self.seconds.Text = 1, ""
end

function Rebirth.on:ShowRevivePopView(isAlone)
  self:countDown(isAlone and TIME_ALONE or 0)
  self:write("Panel/Refuse/Text", Text.get(isAlone and "Menu_GiveUp" or "Rebirth_Watch"))
end

function Rebirth.on:TeamAllDeadCountdown(seconds)
  self:countDown(seconds * 1000)
end

function Rebirth.on:Battle_HeroRebirth(roleId)
  if tostring(roleId) == tostring(Session.roleId()) then Views.close(NAME) end
end

function Rebirth:update()
  if not self.ends then return end
  local left = math.max(0, self.ends - BattleManager.Instance:GetBattleTime())
  self.left.Amount, self.seconds.Text = left / self.length, tostring(math.ceil(left / 1000))
end

return Rebirth
