-- Shows the opponent's HP and the remaining time of a PvP battle. Some modes also show the round number or the energy of both sides.
local HeroStatus = require "Views.Battle.HeroStatus"
local Session = require "App.Session"
local BattlePlayers = require "App.BattlePlayers"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Versus = View.define { layout = "Versus" }

local TEAM_SIZE, ENERGY_CHARGES = 3, 3
local URGENT_SECONDS = 10
local NORMAL_COLOR, URGENT_COLOR = Color.FromRgb(0xFFF1D6), Color.FromRgb(0xFF6F61)
local TIE, RED_WON = 0, 1

function Versus:open()
  self.manager, self.clock, self.round, self.sidesByRole = BattleManager.Instance, self:getLabel("Clock/Seconds"), 0, {}
  for _, side in ipairs { "Ours", "Theirs" } do
    self:find(side).Active = BattlePlayers.hasRounds()
    self:find(side .. "/Energy").Active = self.manager:IsTavrenPVPLevel()
  end
  self:readSides()
end

function Versus:readSides()
  local allies, opponents = BattlePlayers.getTeams()
  self.isRed = allies[1].isRedSide
  self:showTeam("Ours", allies)
  self:showTeam("Theirs", opponents)
  local rival = opponents[1]
  if not rival then return end
  self.rival, self.rivalRole = HeroStatus:attach(self:find("Rival"), rival), tostring(rival.roleId)
  self.rival.isMirrored = true
  self.rival:showHp(rival.curHp, rival.maxHp, rival.shiled)
  self.rival:hideProtectionMark()
end

function Versus:showTeam(side, players)
  for i = 1, math.min(#players, TEAM_SIZE) do
    local player, card = players[i], side .. "/Card" .. i
    self.sidesByRole[tostring(player.roleId)] = side
    self:getImage(card .. "/Picture").Sprite = Session.loadFace(player)
    self:find(card .. "/Out").Active = player.isDead
  end
end

function Versus.on:BattleViewResetHp()
  self:readSides()
  if self.manager:Is3v3Level() then Views.notify("SpectatingChanged", not self.manager:GetSelfInBattle()) end
end

function Versus.on:Battle_HpChange(role, ...)
  if tostring(role) == self.rivalRole then self.rival:showHp(...) end
end

function Versus.on:SetBattleViewProtectSign(entityId, ...)
  if self.rival and entityId == self.rival.entityId then self.rival:showProtectionMark(...) end
end

function Versus.on:ShowPvpWait()
  self.round, self.isTicking = self.round + 1, true
  self:setText("Clock/Round", BattlePlayers.hasRounds() and Text.get("Versus_Round", self.round) or "")
end

function Versus.on:Pvp3RoundResult(result)
  self:update() -- shows 0 if the time is up
  self.isTicking = false
  Views.notify("ShowBanner", result == TIE and "Versus_Tie" or (result == RED_WON) == self.isRed and "Versus_Won" or "Versus_Lost")
end

-- Shows the result of the buff vote if the local player is fighting. Otherwise, SupportView shows it.
function Versus.on:SnatchBuffResult(result, buffId, _, isFighting)
  if not isFighting or result == TIE then return end
  Views.notify("ShowNormalTip", Text.get((result == RED_WON) == self.isRed and "Support_Ours" or "Support_Theirs", Text.get(GameApi.GetBuffNameKey(buffId))))
end

function Versus.on:UpdateTavrenEnergy(role, current, max, charges)
  local energy = self.sidesByRole[tostring(role)] .. "/Energy"
  self:getImage(energy .. "/Bar/Fill").FillAmount = current / max
  for i = 1, ENERGY_CHARGES do
    local lit = energy .. "/Bean" .. i .. "/Lit"
    if i > charges then self:find(lit).Active = false elseif not self:find(lit).Active then self:popIn(lit, 2.2) end
  end
end

function Versus:update()
  if not self.isTicking then return end
  local second = math.max(math.ceil((GameApi.GetTimeLimitMs() - self.manager:GetBattlePastTime()) / 1000), 0)
  if second == self.second then return end
  self.second, self.clock.Text, self.clock.Color = second, tostring(second), second <= URGENT_SECONDS and URGENT_COLOR or NORMAL_COLOR
  if second <= URGENT_SECONDS then self:popIn("Clock/Seconds", 1.3) end
end

return Versus
