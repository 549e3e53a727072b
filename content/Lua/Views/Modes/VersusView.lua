-- What a battle between players adds: the rival's bar and the time that is left; in teams the rounds, and in a tavern the energy.
local Member = require "Views.Battle.Member"
local Offer = require "App.Offer"
local Sides = require "App.Sides"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Versus = View.define { layout = "Versus" }

local TEAM, BEANS = 3, 3
local HURRY = 10 -- seconds
local CALM, URGENT = Color.FromRgb(0xFFF1D6), Color.FromRgb(0xFF6F61)
local TIE, RED_WON = 0, 1

function Versus:open()
  self.manager, self.clock, self.round, self.sideOf = BattleManager.Instance, self:label("Clock/Seconds"), 0, {}
  for _, side in ipairs { "Ours", "Theirs" } do
    self:find(side).Active = Sides.hasRounds()
    self:find(side .. "/Energy").Active = self.manager:IsTavrenPVPLevel()
  end
  self:readSides()
end

function Versus:readSides()
  local ours, theirs = Sides.split()
  self.isRed = ours[1].isRedSide
  self:showTeam("Ours", ours)
  self:showTeam("Theirs", theirs)
  local rival = theirs[1]
  if not rival then return end
  self.rival, self.rivalRole = Member:over(self:find("Rival"), rival), tostring(rival.roleId)
  self.rival.isMirrored = true
  self.rival:showHp(rival.curHp, rival.maxHp, rival.shiled)
  self.rival:showGuard(false, 0)
end

function Versus:showTeam(side, players)
  for i = 1, math.min(#players, TEAM) do
    local player, card = players[i], side .. "/Card" .. i
    self.sideOf[tostring(player.roleId)] = side
    self:picture(card .. "/Picture").Sprite = Offer.faceOf(player.jobId)
    self:find(card .. "/Out").Active = player.isDead
  end
end

function Versus.on:BattleViewResetHp()
  self:readSides()
  if self.manager:Is3v3Level() then Views.tell("Watching", not self.manager:GetSelfInBattle()) end
end

function Versus.on:Battle_HpChange(role, ...)
  if tostring(role) == self.rivalRole then self.rival:showHp(...) end
end

function Versus.on:SetBattleViewProtectSign(entityId, _, isShown, share)
  if self.rival and entityId == self.rival.entityId then self.rival:showGuard(isShown, share) end
end

function Versus.on:ShowPvpWait()
  self.round, self.isTicking = self.round + 1, true
  self:write("Clock/Round", Sides.hasRounds() and Text.get("Versus_Round", self.round) or "")
end

function Versus.on:Pvp3RoundResult(result)
  self.isTicking = false
  Views.tell("Announce", result == TIE and "Versus_Tie" or (result == RED_WON) == self.isRed and "Versus_Won" or "Versus_Lost")
end

-- Those who watch have heard of it in their vote.
function Versus.on:SnatchBuffResult(result, buffId, _, isFighting)
  if not isFighting or result == TIE then return end
  Views.tell("ShowNormalTip", Text.get((result == RED_WON) == self.isRed and "Support_Ours" or "Support_Theirs", Text.get(Content.GetBuffNameKey(buffId))))
end

function Versus.on:UpdateTavrenEnergy(role, line, most, beans)
  local energy = self.sideOf[tostring(role)] .. "/Energy"
  self:picture(energy .. "/Bar/Fill").FillAmount = line / most
  for i = 1, BEANS do
    local lit = energy .. "/Bean" .. i .. "/Lit"
    if i > beans then self:find(lit).Active = false elseif not self:find(lit).Active then self:pop(lit, 2.2) end
  end
end

function Versus:update()
  if not self.isTicking then return end
  local second = math.max(math.ceil((Content.GetTimeLimit() - self.manager:GetBattlePastTime()) / 1000), 0)
  if second == self.second then return end
  self.second, self.clock.Text, self.clock.Color = second, tostring(second), second <= HURRY and URGENT or CALM
  if second <= HURRY then self:pop("Clock/Seconds", 1.3) end
end

return Versus
