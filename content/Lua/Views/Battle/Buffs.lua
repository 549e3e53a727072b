-- The icons below the own hero's bars: buffs, which blink before they end, and mechanisms, which tell of themselves when pressed.
local Sides = require "App.Sides"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Buffs = View.define()

function Buffs:open()
  self.buffs, self.mechanisms, self.ending = {}, {}, {}
  self:followOwn()
end

-- In a team battle the icons pass to the next who fights.
function Buffs:followOwn()
  local own = Sides.friends()[1]
  if not own or tostring(own.roleId) == self.role then return end
  for id, icon in pairs(self.buffs) do self:count(self.role, id, 0, -icon.count) end
  for _, icon in pairs(self.mechanisms) do icon.root.Active = false end
  self.role, self.entityId = tostring(own.roleId), own.entityId
  for _, icon in ipairs(Content.GetBuffIcons(own.entityId)) do
    local id, skillId, count = unpack(icon)
    self:count(self.role, id, skillId, count)
  end
end

Buffs.on.BattleViewResetHp = Buffs.followOwn

function Buffs:addIcon(sprite)
  local icon = self:copy("Buff")
  icon.group, icon.count = icon.root:Get(UiGroup), 0
  icon:picture("Icon").Sprite = sprite
  icon:find("Icon").Active = sprite ~= nil
  return icon
end

function Buffs:setEnding(icon, isEnding)
  for i = #self.ending, 1, -1 do
    if self.ending[i] == icon then table.remove(self.ending, i) end
  end
  if isEnding then table.insert(self.ending, icon) end
  icon.group.Alpha = 1
end

-- An icon stays when its buff goes, for the next time.
function Buffs:count(role, id, skillId, change)
  if role ~= self.role then return end
  local icon = self.buffs[id] or self:addIcon(Content.LoadBuffIcon(id, skillId))
  self.buffs[id], icon.count = icon, math.max(icon.count + change, 0)
  icon.root.Active = icon.count > 0
  icon:write("Count", icon.count > 1 and tostring(icon.count) or "")
  self:setEnding(icon, false)
end

function Buffs:blink(role, id, isEnding)
  if role == self.role and self.buffs[id] then self:setEnding(self.buffs[id], isEnding) end
end

function Buffs.on:Battle_HeroAddBuff(role, id, skillId) self:count(role, id, skillId, 1) end
function Buffs.on:Battle_HeroRemoveBuff(role, id, skillId) self:count(role, id, skillId, -1) end
function Buffs.on:Battle_HeroBuffIconPlay(role, id) self:blink(role, id, true) end
function Buffs.on:Battle_HeroBuffIconStop(role, id) self:blink(role, id, false) end

function Buffs.on:SetHeroBuffSysMech(entityId, hash, iconName, tip)
  if entityId ~= self.entityId or self.mechanisms[hash] then return end
  local icon = self:addIcon(Content.LoadMechanismIcon(iconName))
  local touch = icon.root:Get(PointerEvents)
  touch.Down:Add(function() Views.tell("ShowBattleSysMechTip", nil, icon.whyOff or tip) end)
  touch.Up:Add(function() Views.tell("HideBattleSysMechTip") end)
  self.mechanisms[hash] = icon
end

function Buffs.on:SetEntityBuffSysMechDisable(entityId, hash, isOff, why)
  local icon = entityId == self.entityId and self.mechanisms[hash]
  if icon then icon.whyOff, icon.group.Alpha = isOff and why or nil, isOff and 0.4 or 1 end
end

function Buffs.on:ShowHeroBuffSysMech(entityId, hash, isShown)
  local icon = entityId == self.entityId and self.mechanisms[hash]
  if icon then icon.root.Active = isShown end
end

function Buffs:update()
  for i = 1, #self.ending do self.ending[i].group.Alpha = 0.65 + 0.35 * math.sin(Clock.Now * 12) end
end

return Buffs
