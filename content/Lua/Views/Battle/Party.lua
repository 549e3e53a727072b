-- The own hero and the team: HP, shield, and the hero's rage. Role ids come as text or as 64-bit values, and are kept as text.
local Offer = require "App.Offer"
local Text = require "Ui.Text"
local View = require "Ui.View"

local Party = View.define()

local CHARGES = 3
local HEALTHY, BANED = Tint.Of(0x7EEC96), Tint.Of(0xB070E0)

local Member = View.define()

function Member:open(player)
  self.hp, self.shield, self.entityId = self:picture("Hp/Fill"), self:picture("Hp/Shield"), player.entityId
  self.text = self.root:Find("Hp/Text") and self:label("Hp/Text")
  self:write("Name", Text.get("Battle_Name", player.name, player.level))
  self:picture("Face/Picture").Sprite = Offer.faceOf(player.jobId)
end

function Member:showHp(hp, most, shield)
  most = math.max(most, 1)
  self.hp.Amount, self.shield.Amount = hp / most, tonumber(shield) / most
  if not self.text then return end
  if most ~= self.most then self.most, self.mostText = most, " <size=13>/ " .. Text.number(most) .. "</size>" end
  self.text.Text = Text.number(math.max(hp, 0)) .. self.mostText
end

function Member:setPresent(isPresent)
  self.root:GetOrAdd(Group).Alpha = isPresent and 1 or 0.5
end

function Party:open()
  self.members, self.charges = {}, {}
  for i = 1, CHARGES do self.charges[i] = self:picture("Hero/Rage/Charge" .. i .. "/Fill") end
  self:readPlayers()
end

-- The own player comes first. A click on a mate lets a fallen player watch it.
function Party:readPlayers()
  local players = BattleManager.Instance:GetBattleViewPlayersInfo()
  for i = 0, players.Count - 1 do
    local player = players[i]
    local role = tostring(player.roleId)
    if i == 0 then
      self.own = Member:over(self:find("Hero"), player)
      self.members[role] = self.own
    elseif not self.members[role] then
      self.members[role] = self:copy("Team/Mate", Member, player)
      self.members[role].root:Get(Touch).Click:Add(function() BattleManager.Instance:CameraFollowPlayer(role) end)
    end
    self.members[role]:showHp(player.curHp, player.maxHp, player.shiled)
  end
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
  for i = 1, CHARGES do self.charges[i].Amount = share * CHARGES - i + 1 end
  if isRaging ~= nil then self:find("Hero/Glow").Active = isRaging end
end

function Party.on:Battle_UpdateAngry(role, share) self:showRage(role, share) end
function Party.on:Battle_StartAngry(role, share) self:showRage(role, share, true) end
function Party.on:Battle_EndAngry(role, share) self:showRage(role, share, false) end

-- A mark on the bar where a protection will set in.
function Party.on:SetBattleViewProtectSign(entityId, _, isShown, share)
  if entityId ~= self.own.entityId then return end
  local mark = self:find("Hero/Hp/Guard")
  mark.Active = isShown
  mark:Get(Box).Pin = Vec2(math.min(math.max(share, 0), 1), 0.5)
end

return Party
