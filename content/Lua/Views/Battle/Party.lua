-- The own hero and the team: HP, shield, and the hero's rage. Role ids come as text or as 64-bit values, and are kept as text.
local Member = require "Views.Battle.Member"
local Sides = require "App.Sides"
local View = require "Ui.View"

local Party = View.define()

local CHARGES = 3
local HEALTHY, BANED = Color.FromRgb(0x7EEC96), Color.FromRgb(0xB070E0)

function Party:open()
  self.members, self.charges = {}, {}
  for i = 1, CHARGES do self.charges[i] = self:picture("Hero/Rage/Charge" .. i .. "/Fill") end
  self:readPlayers()
end

-- The own player comes first. A click on a mate lets a fallen player watch it.
function Party:readPlayers()
  for i, player in ipairs(Sides.friends()) do
    local role = tostring(player.roleId)
    if i == 1 then
      if self.ownRole and self.ownRole ~= role then self:dropOwn() end
      self.ownRole = role
      self.own = Member:over(self:find("Hero"), player)
      self.members[role] = self.own
    elseif not self.members[role] then
      self.members[role] = self:copy("Team/Mate", Member, player)
      self.members[role].root:Get(PointerEvents).Click:Add(function() BattleManager.Instance:CameraFollowPlayer(role) end)
    end
    self.members[role]:showHp(player.curHp, player.maxHp, player.shiled)
  end
end

-- In a team battle the corner passes to the next who fights.
function Party:dropOwn()
  self:showRage(self.ownRole, 0, false)
  self.own:showGuard(false, 0)
  self.members[self.ownRole] = nil
end

Party.on.BattleViewResetHp = Party.readPlayers

-- Makes the handler of an event whose first value is a role.
local function ofMember(handler)
  return function(self, roleId, ...)
    local member = self.members[tostring(roleId)]
    if member then handler(member, ...) end
  end
end

Party.on.Battle_HpChange = ofMember(Member.showHp)
Party.on.Battle_HeroDead = ofMember(function(member) member:setPresent(false) end)
Party.on.Battle_HeroLeave = Party.on.Battle_HeroDead
Party.on.Battle_HeroRebirth = ofMember(function(member) member:setPresent(true) end)
Party.on.Battle_HeroBanBuff = ofMember(function(member) member.hp.Color = BANED end)
Party.on.Battle_ResetHpColor = ofMember(function(member) member.hp.Color = HEALTHY end)

function Party:showRage(role, share, isRaging)
  if self.members[role] ~= self.own then return end
  for i = 1, CHARGES do self.charges[i].FillAmount = share * CHARGES - i + 1 end
  if isRaging ~= nil then self:find("Hero/Glow").Active = isRaging end
end

function Party.on:Battle_UpdateAngry(role, share) self:showRage(role, share) end
function Party.on:Battle_StartAngry(role, share) self:showRage(role, share, true) end
function Party.on:Battle_EndAngry(role, share) self:showRage(role, share, false) end

function Party.on:SetBattleViewProtectSign(entityId, _, isShown, share)
  if entityId == self.own.entityId then self.own:showGuard(isShown, share) end
end

return Party
