-- Offers the fallen hero an ember of return.
local Menu = require "Ui.Menu"
local Session = require "App.Session"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Rebirth = View.define { layout = "Rebirth" }

local NAME = "RevivePopView"
local TIME_ALONE = 10000 -- ms, as the battle counts them for a single player
local UPPER, MIDDLE, LOWER = Vec2(0, 96), Vec2(0, 65), Vec2(0, 34) -- where the buttons lie, and one that is alone
local ON_ITS_WAY = 1000 -- ms; an ember that is used later would reach the battle after its end

function Rebirth:open()
  Views.close("Watching")
  self.left, self.seconds = self:picture("Panel/Time/Left"), self:label("Panel/Time/Seconds")
  self:offer()
  self:fadeIn()
  self:pop("Panel")
end

-- While the panel is open, another player may take the last rebirth, and the last who fights may fall: then there is nobody to watch.
function Rebirth:offer()
  local coins, rebirths = BattleManager.Instance:GetRebirthCoinNum(), BattleManager.Instance:GetLevelRebornLeftCount()
  local canRefuse = not Session.battle.fallenUntil
  if coins == self.coins and rebirths == self.rebirths and canRefuse == self.canRefuse then return end
  self.coins, self.rebirths, self.canRise, self.canRefuse = coins, rebirths, coins > 0 and rebirths > 0, canRefuse
  self:write("Panel/Coins", Text.get("Rebirth_Coins", coins, rebirths))
  for _, touch in ipairs(self.root:GetAll(PointerEvents, true)) do touch:Clear() end
  self.menu = Menu.new()
  local rise, refuse = self:find("Panel/Rise"), self:find("Panel/Refuse")
  rise.Active, refuse.Active = self.canRise, canRefuse
  rise:Get(LayoutBox).Offset, refuse:Get(LayoutBox).Offset = canRefuse and UPPER or MIDDLE, self.canRise and LOWER or MIDDLE
  if self.canRise then self.menu:add(rise, function() self:rise() end) end
  if canRefuse then self.menu:add(refuse, function() self:refuse() end) end
end

-- The battle hides the view when the ember is used.
function Rebirth:rise()
  BattleManager.Instance:RebirthPlayer(Session.roleId())
end

-- In company there is time to think again.
function Rebirth:leave()
  Views.close(NAME)
  if not self.aloneUntil then Views.show("Watching") end
end

function Rebirth:refuse()
  self:leave()
  BattleManager.Instance:CancelRebirth()
end

function Rebirth:answer()
  if self.canRise then self:rise() else self:refuse() end
end

function Rebirth.on:ShowRevivePopView(isAlone)
  self.aloneUntil = isAlone and BattleManager.Instance:GetBattleTime() + TIME_ALONE or nil
  self:write("Panel/Refuse/Text", Text.get(isAlone and "Menu_GiveUp" or "Rebirth_Watch"))
end

function Rebirth.on:Battle_HeroRebirth(roleId)
  if tostring(roleId) == tostring(Session.roleId()) then Views.close(NAME) end
end

-- Nothing presses as long as others fight.
function Rebirth:showTime()
  local ends, now = self.aloneUntil or Session.battle.fallenUntil, BattleManager.Instance:GetBattleTime()
  if ends ~= self.ends then self.ends, self.length = ends, ends and ends - now end
  self.left.FillAmount = ends and (ends - now) / self.length or 1
  self.seconds.Text = ends and tostring(math.ceil((ends - now) / 1000)) or ""
  return not ends or ends - now > ON_ITS_WAY
end

function Rebirth:update()
  self:offer()
  if not self:showTime() or not self.canRise and not self.canRefuse then self:leave() end
end

return Rebirth
