-- Runs the trainings that the player chooses, and shows their clock and totals.
local Drill = require "App.Drill"
local Keys = require "App.Keys"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Training = View.define { layout = "Training" }

local HIT_COUNT = "PracticeHitCountView"
local LAST_LOOK = 1.5 -- seconds between the end and the report
local YARD, DEPTH, ROOM = { 15000, 205000 }, { -20000, 15000 }, 9000 -- where a partner can stand, and what it takes up, in ten thousandths
local PLACES = { { 25000, 0 }, { 33000, 11000 }, { 33000, -13000 }, { 45000, 0 }, { 53000, -13000 } } -- ahead of the hero, and in depth
local LOOK_EVERY = 250 -- ms; the damage per second sinks between two hits

function Training:open()
  self.manager, self.hints = BattleManager.Instance, {}
  for _, action in ipairs { "choose", "report", "refresh", "stop" } do self:addKey(action) end
  self:rest()
end

function Training:addKey(action)
  local hint = self:copy("Keys/Hint")
  hint:write("Cap/Text", Keys.cap(action))
  hint:write("Text", Text.get("Key_" .. action))
  local button = hint.root:Get(Button)
  button.Key = Keys.code(action)
  button.Click:Add(function()
    Ui.FocusedControl = nil -- or the confirming key would press it again
    if not Views.isModal() then self[action](self) end
  end)
  self.hints[action] = hint.root
end

-- "kind" is that of the running training, "began" the time at which its clock started.
function Training:rest()
  self.kind, self.began = nil, nil
  self:write("Slate/Heading", Text.get("Training_Resting"))
  self:write("Slate/Clock", "")
  self:offerKeys()
end

function Training:offerKeys()
  local isTimed = self.kind ~= nil and self.kind ~= Drill.FREE
  self.hints.choose.Active, self.hints.report.Active = not isTimed, self.kind == Drill.FREE
  self.hints.refresh.Active, self.hints.stop.Active = not isTimed, self.kind ~= nil
end

function Training:choose() Views.show("TrainingChoice"):ask(self.kind == Drill.FREE) end
function Training:report() Views.show("TrainingReport"):present { time = self.manager:GetBattleTime() - self.began, isRunning = true } end
function Training:refresh() self.manager:TrainClearCD() end
function Training:stop() self.manager:EndTrain() end

local function newest()
  local monsters = PandoraSystem.GetAllMonsterEntityIds()
  return monsters[#monsters]
end

local function isFree(x, z, partner)
  for _, other in ipairs(PandoraSystem.GetAllMonsterEntityIds()) do
    local otherX, _, otherZ = unpack(PandoraSystem.GetUnitPosition(other))
    if other ~= partner and math.abs(otherX - x) < ROOM and math.abs(otherZ - z) < ROOM then return false end
  end
  return x >= YARD[1] and x <= YARD[2]
end

-- A partner comes where the hero stands, who would be lost in it. It belongs before him, or else behind him, and beside those who are there.
local function setApart(partner)
  local hero = PandoraSystem.GetAllHeros()[1]
  local heroX, y, heroZ = unpack(PandoraSystem.GetUnitPosition(hero))
  local face = PandoraSystem.GetUnitFace(hero)
  for _, way in ipairs { face, -face } do
    for _, place in ipairs(PLACES) do
      local x, z = heroX + way * place[1], math.min(math.max(heroZ + place[2], DEPTH[1]), DEPTH[2])
      if isFree(x, z, partner) then return PandoraSystem.ForceChangeUnitPos(partner, x, y, z, -way, false) end
    end
  end
end

-- In free practice that runs already, this only adds a partner.
function Training.on:BeginTraining()
  local manager, kind = self.manager, Drill.value "kind"
  if kind ~= Drill.FREE or self.kind ~= Drill.FREE then
    manager:ResetMainActorData()
    manager:ClearTrainStatistics()
    self.began = kind == Drill.FREE and manager:GetBattleTime() or nil
    self:showTotals(0, 0)
  end
  local last = newest()
  manager:StartTrain(Drill.describe())
  local partner = newest()
  if partner ~= last then setApart(partner) elseif kind == Drill.FREE then Views.tell("ShowNormalTip", "Training_Full") end
  manager:SetTrainHeroAttr(Drill.value "hero")
  self.kind, self.limit, self.looked = kind, Drill.hasLimit(kind) and Drill.value "time", nil
  self:write("Slate/Heading", Text.get(Drill.key "kind"))
  self:write("Slate/Clock", Text.clock(self.limit or 0))
  self:offerKeys()
  if kind == Drill.HITS then Views.show(HIT_COUNT) end
  if kind == Drill.FREE then return Views.tell("CheckAutoFightKey") end
  Views.tell("ShowPvpWait", Drill.WAIT)
  manager:SetAutoFight(false) -- or it would spend its skills before they count
end

function Training:showTotals(total, perSecond)
  self:write("Slate/Total", Text.number(total))
  self:write("Slate/Rate", Text.number(tonumber(total) > 0 and perSecond or 0))
end

function Training:readTotals() self:showTotals(self.manager:GetAccMonsterTotalHurt():match("(%d+)|(%d+)")) end

Training.on.UpdateMonsterTotalHurt = Training.showTotals
Training.on.FinishBattleBlackScreen = Training.choose

function Training.on:HidePvpWait()
  self.began = self.manager:GetBattleTime()
  Views.tell("CheckAutoFightKey")
end

-- Without an argument the player has stopped it; with false the counter of hits shows the result.
function Training.on:PracticeOver(isReportDue)
  local time = self.began and self.manager:GetBattleTime() - self.began or 0
  self:readTotals()
  self:rest()
  Views.tell("ShowPvpWait", 0)
  if isReportDue == nil then
    Views.close(HIT_COUNT)
    return self:choose()
  end
  Views.tell("Announce", "Training_Over")
  Views.tell("TrainingMeasured", { time = math.min(time, self.limit or time) })
end

function Training.on:TrainingMeasured(result)
  self.hints.choose.Active = false
  Frames:Run(function()
    coroutine.yield(Wait.Seconds(LAST_LOOK))
    if not self.root.IsAlive then return end
    self:offerKeys()
    Views.close(HIT_COUNT)
    Views.show("TrainingReport"):present(result)
  end)
end

function Training:update()
  local time = self.began and self.manager:GetBattleTime() - self.began
  local look = time and math.floor(time / LOOK_EVERY)
  if not look or look == self.looked then return end
  self.looked = look
  self:write("Slate/Clock", Text.clock(self.limit and math.max(math.ceil((self.limit - time) / 1000), 0) * 1000 or time))
  self:readTotals()
end

return Training
