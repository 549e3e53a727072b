-- Runs training sessions, and shows the timer, the damage totals and the key bindings.
local TrainingSetup = require "App.TrainingSetup"
local Keys = require "App.Keys"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Training = View.define { layout = "Training" }

local HIT_COUNT = "PracticeHitCountView"
local REPORT_DELAY = 1.5 -- seconds
-- The spawn area of the training opponents and the minimum distance between them, in ten-thousandths of a world unit.
local X_RANGE, Z_RANGE, MIN_DISTANCE = { 15000, 205000 }, { -20000, 15000 }, 9000
local SPAWN_OFFSETS = { { 25000, 0 }, { 33000, 11000 }, { 33000, -13000 }, { 45000, 0 }, { 53000, -13000 } } -- distance in front of the hero, and along z
local REFRESH_INTERVAL = 250 -- ms; the damage per second must also be refreshed between hits

function Training:open()
  self.manager, self.hints = BattleManager.Instance, {}
  for _, action in ipairs { "choose", "report", "refresh", "stop" } do self:addKey(action) end
  self:showIdle()
end

function Training:addKey(action)
  local hint = self:addCopy("Keys/Hint")
  hint:setText("Cap/Text", Keys.getLabel(action))
  hint:setText("Text", Text.get("Key_" .. action))
  local button = hint.root:Get(Button)
  button.Key = Keys.getKey(action)
  button.Click:Add(function()
    Ui.FocusedControl = nil -- otherwise the confirm key would press the button again
    if not Views.isModal() then self[action](self) end
  end)
  self.hints[action] = hint.root
end

-- Clears the type and the start time of the training session, and shows that no session is running.
function Training:showIdle()
  self.kind, self.startTime = nil, nil
  self:setText("Slate/Heading", Text.get("Training_Resting"))
  self:setText("Slate/Clock", "")
  self:refreshKeys()
end

function Training:refreshKeys()
  local isTimed = self.kind ~= nil and self.kind ~= TrainingSetup.FREE
  self.hints.choose.Active, self.hints.report.Active = not isTimed, self.kind == TrainingSetup.FREE
  self.hints.refresh.Active, self.hints.stop.Active = not isTimed, self.kind ~= nil
end

function Training:choose() Views.show("TrainingChoice"):begin(self.kind == TrainingSetup.FREE) end
function Training:report() Views.show("TrainingReport"):present { time = self.manager:GetBattleTime() - self.startTime, isRunning = true } end
function Training:refresh() self.manager:TrainClearCD() end
function Training:stop() self.manager:EndTrain() end

local function getNewestMonster()
  local monsters = PandoraSystem.GetAllMonsterEntityIds()
  return monsters[#monsters]
end

local function isFree(x, z, partner)
  for _, other in ipairs(PandoraSystem.GetAllMonsterEntityIds()) do
    local otherX, _, otherZ = unpack(PandoraSystem.GetUnitPosition(other))
    if other ~= partner and math.abs(otherX - x) < MIN_DISTANCE and math.abs(otherZ - z) < MIN_DISTANCE then return false end
  end
  return x >= X_RANGE[1] and x <= X_RANGE[2]
end

-- Moves a new training opponent to a free position near the hero, preferably in front.
local function placePartner(partner)
  local hero = PandoraSystem.GetAllHeros()[1]
  local heroX, _, heroZ = unpack(PandoraSystem.GetUnitPosition(hero)) -- the hero can be in the air
  local _, y = unpack(PandoraSystem.GetUnitPosition(partner))
  local face = PandoraSystem.GetUnitFace(hero)
  for _, direction in ipairs { face, -face } do
    for _, offset in ipairs(SPAWN_OFFSETS) do
      local x, z = heroX + direction * offset[1], math.min(math.max(heroZ + offset[2], Z_RANGE[1]), Z_RANGE[2])
      if isFree(x, z, partner) then return PandoraSystem.ForceChangeUnitPos(partner, x, y, z, -direction, false) end
    end
  end
end

-- Starts a training session with the selected options.
function Training.on:StartTraining()
  local manager, kind = self.manager, TrainingSetup.getValue "kind"
  -- Starting free practice again only adds another opponent, so keep the hero's state and the statistics.
  if kind ~= TrainingSetup.FREE or self.kind ~= TrainingSetup.FREE then
    manager:ResetMainActorData()
    manager:ClearTrainStatistics()
    self.startTime = kind == TrainingSetup.FREE and manager:GetBattleTime() or nil
    self:showTotals(0, 0)
  end
  local previousPartner = getNewestMonster()
  manager:StartTrain(TrainingSetup.buildStartCommand())
  local partner = getNewestMonster()
  if partner ~= previousPartner then placePartner(partner) elseif kind == TrainingSetup.FREE then Views.notify("ShowNormalTip", "Training_Full") end
  manager:SetTrainHeroAttr(TrainingSetup.getValue "hero")
  self.kind, self.limit, self.lastRefreshIndex = kind, TrainingSetup.hasTimeLimit(kind) and TrainingSetup.getValue "time", nil
  self:setText("Slate/Heading", Text.get(TrainingSetup.getTextKey "kind"))
  self:setText("Slate/Clock", Text.formatTime(self.limit or 0))
  self:refreshKeys()
  if kind == TrainingSetup.HITS then Views.show(HIT_COUNT) end
  if kind == TrainingSetup.FREE then return Views.notify("CheckAutoFightKey") end
  Views.notify("ShowPvpWait", TrainingSetup.COUNTDOWN)
  manager:SetAutoFight(false) -- otherwise the hero would use his skills before the clock starts
end

function Training:showTotals(total, perSecond)
  self:setText("Slate/Total", Text.formatNumber(total))
  self:setText("Slate/Rate", Text.formatNumber(tonumber(total) > 0 and perSecond or 0))
end

function Training:readTotals() self:showTotals(self.manager:GetAccMonsterTotalHurt():match("(%d+)|(%d+)")) end

Training.on.UpdateMonsterTotalHurt = Training.showTotals
Training.on.FinishBattleBlackScreen = Training.choose

function Training.on:HidePvpWait()
  self.startTime = self.manager:GetBattleTime()
  Views.notify("CheckAutoFightKey")
end

-- Called when a training session ends. Shows the report, unless the player stopped the session (isReportDue is nil).
function Training.on:PracticeOver(isReportDue)
  local time = self.startTime and self.manager:GetBattleTime() - self.startTime or 0
  self:readTotals()
  self:showIdle()
  Views.notify("ShowPvpWait", 0)
  if isReportDue == nil then
    Views.close(HIT_COUNT)
    return self:choose()
  end
  Views.notify("ShowBanner", "Training_Over")
  Views.notify("TrainingEnded", { time = math.min(time, self.limit or time) })
end

function Training.on:TrainingEnded(result)
  self.hints.choose.Active = false
  Frames:Run(function()
    coroutine.yield(Wait.Seconds(REPORT_DELAY))
    if not self.root.IsAlive then return end
    self:refreshKeys()
    Views.close(HIT_COUNT)
    Views.show("TrainingReport"):present(result)
  end)
end

function Training:update()
  local time = self.startTime and self.manager:GetBattleTime() - self.startTime
  local refreshIndex = time and math.floor(time / REFRESH_INTERVAL)
  if not refreshIndex or refreshIndex == self.lastRefreshIndex then return end
  self.lastRefreshIndex = refreshIndex
  self:setText("Slate/Clock", Text.formatTime(self.limit and math.max(math.ceil((self.limit - time) / 1000), 0) * 1000 or time))
  self:readTotals()
end

return Training
