-- What a level shows the player on the way: banners, the arrow to the next room, count-downs, goals and pick-ups.
local Text = require "Ui.Text"
local View = require "Ui.View"

local Signs = View.define()

local MINUTE, HURRY = 60000, 10 -- ms, seconds

local function now() return BattleManager.Instance:GetBattleTime() end

function Signs:open()
  self.onward, self.timer = self:find("Onward"), self:label("Timer")
  self.hasOwnClock = Content.IsPvp() or BattleManager.Instance:IsDragonConferenceLevel()
  Tweens.MoveX(self:find("Onward/Arrow"), 16, 0.45):SetEase(Ease.InOut):Repeat(0, true)
end

function Signs:announce(key)
  self:write("Banner/Text", Text.get(key))
  self:pop("Banner", 1.4)
  self:fadeAfter("Banner", 1.2, function() self:find("Banner").Active = false end)
end

function Signs.on:BattleViewShowMonsterClearTip() self:announce("Battle_Cleared") end

function Signs.on:BattleViewShowForwordTip(isLeft)
  local box = self.onward:Get(LayoutBox)
  -- On the left, the arrow stays above the list of pick-ups.
  box.Anchor, box.Offset = Vec2(isLeft and 0 or 1, 0.5), isLeft and Vec2(120, 50) or Vec2(-120, -36)
  self:find("Onward/Arrow").Scale = Vec3(isLeft and -1 or 1, 1, 1)
  self:pop("Onward")
  self:fadeAfter("Onward", 4, function() self.onward.Active = false end)
end

Signs.on.Announce = Signs.announce

-- What was said of a room does not stand over the next one's enemies.
function Signs.on:BeginBattleSceneTransfer() self.onward.Active, self:find("Banner").Active = false, false end

function Signs.on:PickedUp(name, count)
  self:addLine("PickUps/PickUp", Text.get("Battle_PickUp", name, count), 2.5)
end

function Signs.on:SetKillMonsterNum(done, wanted)
  self:write("Goal", wanted > 0 and Text.get("Battle_Defeated", done, wanted) or "")
end

-- Shows a mark over the object that the hero can use. The given object is either the top of its model or the model itself.
function Signs.on:ShowInteractionKeyTip(object)
  self:find("Near"):GetOrAdd(FollowTarget).Target = object:Find("Node_Head") or object
  self:pop("Near")
end

function Signs.on:HideInteractionKeyTip() self:find("Near").Active = false end

-- The large count-down in the middle; no time ends it.
function Signs:countDown(ms, key)
  self.countEnds, self.count = ms > 0 and now() + ms or nil, nil
  self:find("Countdown").Active = ms > 0
  self:write("Countdown/Text", key and Text.get(key) or "")
end

function Signs.on:ShowPvpWait(ms) self:countDown(ms, "Battle_Ready") end
function Signs.on:ShowCountDownRaid(seconds) self:countDown(seconds * 1000) end
function Signs.on:TeamAllDeadCountdown(seconds) self:countDown(seconds * 1000, "Battle_AllFallen") end
function Signs.on:ShowShenYuanAgainSelect(isShown, seconds) self:countDown(isShown and seconds * 1000 or 0, "Battle_Portal") end

function Signs.on:HidePvpWait()
  self:countDown(0)
  self:announce("Battle_Fight")
end

-- The small one at the top.
function Signs.on:SetRoomDownTime(isShown, ms)
  self.timerEnds = isShown and now() + ms or nil
end

Signs.on.SetCustomDownTime = Signs.on.SetRoomDownTime

function Signs:update()
  local count = self.countEnds and math.ceil((self.countEnds - now()) / 1000)
  if count and count <= 0 then
    self:countDown(0)
  elseif count and count ~= self.count then
    self.count = count
    self:write("Countdown/Seconds", tostring(count))
    self:pop("Countdown/Seconds", 1.6)
  end
  self:showTimer()
end

-- It shows what a room counts down, or else the last minute of the battle.
function Signs:showTimer()
  local left = self.timerEnds and self.timerEnds - now() or self:lastMinute()
  local second = left and math.max(math.ceil(left / 1000), 0)
  if second == self.timerSecond then return end
  self.timerSecond, self.timer.Text = second, second and Text.clock(second * 1000) or ""
  if not second or self.timerEnds then return end
  self.timer.Text = Text.get("Battle_TimeLeft", self.timer.Text)
  self:pop("Timer", second <= HURRY and 1.6 or 1.15)
end

-- Some modes show all of their time.
function Signs:lastMinute()
  local left = not self.hasOwnClock and Content.GetRemainingTime()
  if not left or left > MINUTE then return nil end
  if not self.isLate and Content.GetTimeLimit() > MINUTE then self:announce("Battle_LastMinute") end
  self.isLate = true
  return left
end

return Signs
