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
  self.left, self.seconds = self:picture("Panel/Time/Left"), self:label("Panel/Time/Seconds")
  self:offer()
  self:fadeIn()
  self:pop("Panel")
end

-- Another player may take the last rebirth while the panel is open.
function Rebirth:offer()
  local coins, rebirths = BattleManager.Instance:GetRebirthCoinNum(), BattleManager.Instance:GetLevelRebornLeftCount()
  if coins == self.coins and rebirths == self.rebirths then return end
  self.coins, self.rebirths, self.canRise = coins, rebirths, coins > 0 and rebirths > 0
  self:write("Panel/Coins", Text.get("Rebirth_Coins", coins, rebirths))
  for _, touch in ipairs(self.root:GetAll(Touch, true)) do touch:Clear() end
  self.menu = Menu.new()
  self:find("Panel/Rise").Active = self.canRise
  if self.canRise then self.menu:add(self:find("Panel/Rise"), function() self:rise() end) end
  self.menu:add(self:find("Panel/Refuse"), function() self:refuse() end)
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
  if self.canRise then self:rise() else self:refuse() end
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
  self:offer()
  if not self.ends then return end
  local left = math.max(0, self.ends - BattleManager.Instance:GetBattleTime())
  self.left.Amount, self.seconds.Text = left / self.length, tostring(math.ceil(left / 1000))
end

return Rebirth
