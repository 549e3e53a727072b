-- Shows icons for the local hero's buffs and for special battle mechanics below the HP bar.
local BattlePlayers = require "App.BattlePlayers"
local Session = require "App.Session"
local View = require "Ui.View"
local Views = require "Ui.Views"

local BuffBar = View.define()

function BuffBar:open()
  self.buffIcons, self.mechanismIcons, self.expiringIcons = {}, {}, {}
  self:followLocalHero()
end

-- Shows the buff icons of the hero who is fighting for the local player's team. In team battles, this hero changes between rounds.
function BuffBar:followLocalHero()
  local player = BattlePlayers.getAllies()[1]
  if not player or tostring(player.roleId) == self.role then return end
  for id, icon in pairs(self.buffIcons) do self:changeCount(self.role, id, 0, -icon.count) end
  for _, icon in pairs(self.mechanismIcons) do icon.root:Destroy() end
  self.mechanismIcons = {}
  self:hideTip()
  self.role, self.entityId = tostring(player.roleId), player.entityId
  for _, icon in ipairs(GameApi.GetVisibleBuffs(player.entityId)) do
    local id, skillId, count = unpack(icon)
    self:changeCount(self.role, id, skillId, count)
  end
  for _, mechanism in ipairs(Session.battle.mechanisms) do self:showMechanism(mechanism) end
end

BuffBar.on.BattleViewResetHp = BuffBar.followLocalHero

function BuffBar:addIcon(sprite)
  local icon = self:addCopy("Buff")
  icon.group, icon.count = icon.root:Get(UiGroup), 0
  self:setSprite(icon, sprite)
  return icon
end

function BuffBar:setSprite(icon, sprite)
  icon:getImage("Icon").Sprite, icon:find("Icon").Active = sprite, sprite ~= nil
end

function BuffBar:setExpiring(icon, isExpiring)
  for i = #self.expiringIcons, 1, -1 do
    if self.expiringIcons[i] == icon then table.remove(self.expiringIcons, i) end
  end
  if isExpiring then table.insert(self.expiringIcons, icon) end
  icon.group.Alpha = 1
end

-- Changes the stack count of a buff icon. The icon is hidden while the count is 0.
function BuffBar:changeCount(role, id, skillId, change)
  if role ~= self.role then return end
  local icon = self.buffIcons[id] or self:addIcon(GameApi.LoadBuffIcon(id, skillId))
  self.buffIcons[id], icon.id, icon.count = icon, id, math.max(icon.count + change, 0)
  icon.root.Active = icon.count > 0
  icon:setText("Count", icon.count > 1 and tostring(icon.count) or "")
  self:setExpiring(icon, false)
end

function BuffBar:setIconExpiring(role, id, isExpiring)
  if role == self.role and self.buffIcons[id] then self:setExpiring(self.buffIcons[id], isExpiring) end
end

function BuffBar.on:Battle_HeroAddBuff(role, id, skillId) self:changeCount(role, id, skillId, 1) end
function BuffBar.on:Battle_HeroRemoveBuff(role, id, skillId) self:changeCount(role, id, skillId, -1) end
function BuffBar.on:Battle_HeroBuffIconPlay(role, id) self:setIconExpiring(role, id, true) end
function BuffBar.on:Battle_HeroBuffIconStop(role, id) self:setIconExpiring(role, id, false) end

-- Creates or updates the icon of a battle mechanic. It shows a tooltip while it is pressed.
function BuffBar:showMechanism(mechanism)
  if mechanism.entityId ~= self.entityId then return end
  local icon = self.mechanismIcons[mechanism.hash] or self:addMechanismIcon(mechanism)
  self:setSprite(icon, GameApi.LoadBuffIconByName(mechanism.icon))
  icon.group.Alpha, icon.root.Active = mechanism.isDisabled and 0.4 or 1, not mechanism.isHidden
  if mechanism.isHidden and self.pressedMechanism == mechanism then self:hideTip() end
end

BuffBar.on.MechanismChanged = BuffBar.showMechanism

function BuffBar:addMechanismIcon(mechanism)
  local icon = self:addIcon()
  local pointerEvents = icon.root:Get(PointerEvents)
  pointerEvents.Down:Add(function()
    self.pressedMechanism = mechanism
    Views.notify("ShowBattleSysMechTip", nil, mechanism.isDisabled and mechanism.disabledTip or mechanism.tip)
  end)
  pointerEvents.Up:Add(function() self:hideTip() end)
  self.mechanismIcons[mechanism.hash] = icon
  return icon
end

function BuffBar:hideTip()
  if self.pressedMechanism then Views.notify("HideBattleSysMechTip") end
  self.pressedMechanism = nil
end

-- Stops the blinking of buffs that have been refreshed.
function BuffBar:update()
  for i = #self.expiringIcons, 1, -1 do
    local icon = self.expiringIcons[i]
    if GameApi.IsBuffExpiring(self.entityId, icon.id) then
      icon.group.Alpha = 0.65 + 0.35 * math.sin(Clock.Now * 12)
    else
      self:setExpiring(icon, false)
    end
  end
end

return BuffBar
