-- Displays information about the level: banners, the arrow to the next room, countdowns, goals and picked-up items.
local Text = require "Ui.Text"
local View = require "Ui.View"

local LevelHud = View.define()

local MINUTE, URGENT_SECONDS = 60000, 10 -- ms; seconds

local function now() return BattleManager.Instance:GetBattleTime() end

function LevelHud:open()
  self.forwardArrow, self.timer = self:find("Onward"), self:getLabel("Timer")
  self.modeHasClock = GameApi.IsPvp() or BattleManager.Instance:IsDragonConferenceLevel()
  Tweens.MoveX(self:find("Onward/Arrow"), 16, 0.45):SetEase(Ease.InOut):SetLoopCount(0, true)
end

function LevelHud:showBanner(key)
  self:setText("Banner/Text", Text.get(key))
  self:popIn("Banner", 1.4)
  self:fadeOutAfter("Banner", 1.2, function() self:find("Banner").Active = false end)
end

function LevelHud.on:BattleViewShowMonsterClearTip() self:showBanner("Battle_Cleared") end

function LevelHud.on:BattleViewShowForwordTip(isLeft)
  local box = self.forwardArrow:Get(LayoutBox)
  -- On the left side, the arrow is placed above the list of picked-up items.
  box.Anchor, box.Offset = Vec2(isLeft and 0 or 1, 0.5), isLeft and Vec2(120, 50) or Vec2(-120, -36)
  self:find("Onward/Arrow").Scale = Vec3(isLeft and -1 or 1, 1, 1)
  self:popIn("Onward")
  self:fadeOutAfter("Onward", 4, function() self.forwardArrow.Active = false end)
end

LevelHud.on.ShowBanner = LevelHud.showBanner

-- Hides messages about the previous room.
function LevelHud.on:BeginBattleSceneTransfer() self.forwardArrow.Active, self:find("Banner").Active = false, false end

function LevelHud.on:ItemPickedUp(name, count)
  self:addLine("PickUps/PickUp", Text.get("Battle_PickUp", name, count), 2.5)
end

function LevelHud.on:SetKillMonsterNum(defeated, required)
  self:setText("Goal", required > 0 and Text.get("Battle_Defeated", defeated, required) or "")
end

-- Shows a marker above an object that the hero can use.
function LevelHud.on:ShowInteractionKeyTip(object)
  self:find("Near"):GetOrAdd(FollowTarget).Target = object:Find("Node_Head") or object
  self:popIn("Near")
end

function LevelHud.on:HideInteractionKeyTip() self:find("Near").Active = false end

-- Starts the large countdown in the centre. A time of 0 stops it.
function LevelHud:startCountdown(ms, key)
  self.countdownEndsAt, self.countdownSeconds = ms > 0 and now() + ms or nil, nil
  self:find("Countdown").Active = ms > 0
  self:setText("Countdown/Text", key and Text.get(key) or "")
  self:showCountdown() -- otherwise the last number of the previous countdown would be visible for one frame
end

function LevelHud.on:ShowPvpWait(ms) self:startCountdown(ms, "Battle_Ready") end
function LevelHud.on:ShowCountDownRaid(seconds) self:startCountdown(seconds * 1000) end
function LevelHud.on:TeamAllDeadCountdown(seconds) self:startCountdown(seconds * 1000, "Battle_AllFallen") end
function LevelHud.on:ShowShenYuanAgainSelect(isShown, seconds) self:startCountdown(isShown and seconds * 1000 or 0, "Battle_Portal") end

function LevelHud.on:HidePvpWait()
  self:startCountdown(0)
  self:showBanner("Battle_Fight")
end

-- Starts or stops the small timer at the top of the screen.
function LevelHud.on:SetRoomDownTime(isShown, ms)
  self.timerEndsAt = isShown and now() + ms or nil
end

LevelHud.on.SetCustomDownTime = LevelHud.on.SetRoomDownTime

function LevelHud:update()
  self:showCountdown()
  self:showTimer()
end

function LevelHud:showCountdown()
  local count = self.countdownEndsAt and math.ceil((self.countdownEndsAt - now()) / 1000)
  if count and count <= 0 then
    self:startCountdown(0)
  elseif count and count ~= self.countdownSeconds then
    self.countdownSeconds = count
    self:setText("Countdown/Seconds", tostring(count))
    self:popIn("Countdown/Seconds", 1.6)
  end
end

-- Shows the timer of the room. In rooms without a timer, shows the remaining battle time during the last minute.
function LevelHud:showTimer()
  local lastMinute = self:getLastMinute() -- must be called in every frame, because it announces the last minute
  local remainingMs = self.timerEndsAt and self.timerEndsAt - now() or lastMinute
  local second = remainingMs and math.max(math.ceil(remainingMs / 1000), 0)
  if second == self.timerSecond then return end
  self.timerSecond, self.timer.Text = second, second and Text.formatTime(second * 1000) or ""
  if not second or self.timerEndsAt then return end
  self.timer.Text = Text.get("Battle_TimeLeft", self.timer.Text)
  self:popIn("Timer", second <= URGENT_SECONDS and 1.6 or 1.15)
end

-- Returns the remaining battle time in ms during the last minute, otherwise nil. Shows a banner when the last minute begins. Always returns nil in modes that
-- have their own clock.
function LevelHud:getLastMinute()
  local remainingMs = not self.modeHasClock and GameApi.GetRemainingTimeMs()
  if not remainingMs or remainingMs > MINUTE then return nil end
  if not self.isLastMinute and GameApi.GetTimeLimitMs() > MINUTE then self:showBanner("Battle_LastMinute") end
  self.isLastMinute = true
  return remainingMs
end

return LevelHud
