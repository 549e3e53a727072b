-- Asks the player to try something, and tells the level when that is done. A tip that comes meanwhile goes before, and leads back to the one under it.
local Keys = require "App.Keys"
local Menu = require "Ui.Menu"
local Text = require "Ui.Text"
local Tips = require "Language.GuideTips"
local View = require "Ui.View"
local Views = require "Ui.Views"

local GuideTip = View.define { layout = "GuideTip" }

function GuideTip:open()
  self.ids = {} -- the last is shown
  self.confirming = Menu.new()
  self.confirming:add(self:find("Panel/Next"), function() self:finish() end)
  self:write("Panel/Next/Cap/Text", Keys.cap("confirm"))
end

function GuideTip:begin(id)
  if not Tips[id] then GameUtil.LogError("There is no guide tip " .. id) end
  if self.tip and self.tip.isAside then self.ids = {} end
  self.ids[#self.ids + 1] = id
  self:ask(id)
end

function GuideTip:ask(id)
  local tip = Tips[id] or { text = "…", ends = "confirm" }
  self.id, self.tip, self.unanswered = id, tip, 0
  self.secondsLeft = type(tip.ends) == "number" and tip.ends or nil
  self.menu = tip.ends == "confirm" and self.confirming or nil
  self:write("Panel/Text", Text.withKeys(tip.text))
  self:find("Panel/Next").Active = self.menu ~= nil
  self:pop("Panel")
  Views.tell("GuideAsksFor", tip.lights or tip.ends)
end

-- It goes first: the level may show its next tip at once.
function GuideTip:finish()
  local manager, id, tip = BattleManager.Instance, self.id, self.tip
  self:drop(#self.ids)
  if tip.isAside then return Views.tell("HintRead", id) end
  manager:Pause(false)
  manager:FinishGuideTip(id)
  if tip.event then manager:SendPhaseCustomPreEvent(tip.event) end
end

function GuideTip:drop(place)
  local wasShown = place == #self.ids
  table.remove(self.ids, place)
  if #self.ids == 0 then
    Views.close("GuideTip")
  elseif wasShown then
    self:ask(self.ids[#self.ids])
  end
end

-- The level has seen that it is done.
function GuideTip.on:HideGuideTip(done)
  for place, id in ipairs(self.ids) do
    if id == done then return self:drop(place) end
  end
end

function GuideTip:answer()
  if self.tip.ends then self:finish() else BattleManager.Instance:Pause(false) end
end

function GuideTip:update()
  if self.tip.isAside and Views.isShown("Dialogue") then return Views.close("GuideTip") end
  if not self.secondsLeft or Views.isShown("Pause") then return end
  self.secondsLeft = self.secondsLeft - Clock.RealDeltaTime
  if self.secondsLeft <= 0 then self:finish() end
end

-- A tip that only the level can end must not keep it paused.
function GuideTip.on:PlayerDid(action)
  if Views.isShown("Pause") then return end
  if action == self.tip.ends then
    self:finish()
  elseif not self.tip.ends then
    BattleManager.Instance:Pause(false)
  end
end

-- The count-down of the next round stands where the tip does.
function GuideTip.on:ShowPvpWait()
  if self.tip.isAside then Views.close("GuideTip") end
end

function GuideTip:close()
  Views.tell("GuideAsksFor", nil)
end

return GuideTip
