-- Shows the HP and shields of the local player's team, and the rage of the local hero. Role ids are converted to strings, because 64-bit integers do not work
-- as table keys.
local HeroStatus = require "Views.Battle.HeroStatus"
local BattlePlayers = require "App.BattlePlayers"
local Session = require "App.Session"
local View = require "Ui.View"

local PartyStatus = View.define()

local RAGE_SEGMENTS = 3
local HEALTHY, POISONED = Color.FromRgb(0x7EEC96), Color.FromRgb(0xB070E0)

function PartyStatus:open()
  self.members, self.rageFills = {}, {}
  for i = 1, RAGE_SEGMENTS do self.rageFills[i] = self:getImage("Hero/Rage/Charge" .. i .. "/Fill") end
  self:readPlayers()
  if Session.isSpectator() then
    self:find("Hero"):GetOrAdd(PointerEvents).Click:Add(function() BattleManager.Instance:CameraFollowPlayer(self.localRole) end)
  end
end

-- Updates the status bars of the local player's team. Defeated players and spectators can click a hero to watch him.
function PartyStatus:readPlayers()
  for i, player in ipairs(BattlePlayers.getAllies()) do
    local role = tostring(player.roleId)
    if i == 1 then
      if self.localRole and self.localRole ~= role then self:removeLocalHero() end
      self.localRole = role
      self.localHero = HeroStatus:attach(self:find("Hero"), player)
      self.localHero:hideProtectionMark()
      self.members[role] = self.localHero
    elseif not self.members[role] then
      self.members[role] = self:addCopy("Team/Mate", HeroStatus, player)
      self.members[role].root:Get(PointerEvents).Click:Add(function() BattleManager.Instance:CameraFollowPlayer(role) end)
    end
    self.members[role]:showHp(player.curHp, player.maxHp, player.shiled)
  end
end

-- Clears the displayed status of the previous hero when the team's next player enters the fight.
function PartyStatus:removeLocalHero()
  self:showRage(self.localRole, 0, false)
  self.members[self.localRole] = nil
end

PartyStatus.on.BattleViewResetHp = PartyStatus.readPlayers

-- Returns an event handler that takes a role id and calls `handler` on the status display of that player.
local function forwardToMember(handler)
  return function(self, roleId, ...)
    local member = self.members[tostring(roleId)]
    if member then handler(member, ...) end
  end
end

PartyStatus.on.Battle_HpChange = forwardToMember(HeroStatus.showHp)

function PartyStatus:setMemberPresent(roleId, isPresent)
  local member = self.members[tostring(roleId)]
  if not member then return end
  member:setPresent(isPresent)
  if member == self.localHero then self:updateRageGlow() end
end

function PartyStatus.on:Battle_HeroDead(role) self:setMemberPresent(role, false) end
PartyStatus.on.Battle_HeroLeave = PartyStatus.on.Battle_HeroDead
function PartyStatus.on:Battle_HeroRebirth(role) self:setMemberPresent(role, true) end
PartyStatus.on.Battle_HeroBanBuff = forwardToMember(function(member) member.hp.Color = POISONED end)
PartyStatus.on.Battle_ResetHpColor = forwardToMember(function(member) member.hp.Color = HEALTHY end)

function PartyStatus:showRage(role, fraction, isRaging)
  if self.members[role] ~= self.localHero then return end
  for i = 1, RAGE_SEGMENTS do self.rageFills[i].FillAmount = fraction * RAGE_SEGMENTS - i + 1 end
  if isRaging ~= nil then self.isRaging = isRaging end
  self:updateRageGlow()
end

-- The rage pauses while the hero is dead.
function PartyStatus:updateRageGlow() self:find("Hero/Glow").Active = self.isRaging == true and self.localHero.isPresent end

function PartyStatus.on:Battle_UpdateAngry(role, fraction) self:showRage(role, fraction) end
function PartyStatus.on:Battle_StartAngry(role, fraction) self:showRage(role, fraction, true) end
function PartyStatus.on:Battle_EndAngry(role, fraction) self:showRage(role, fraction, false) end

function PartyStatus.on:SetBattleViewProtectSign(entityId, ...)
  if entityId == self.localHero.entityId then self.localHero:showProtectionMark(...) end
end

return PartyStatus
