-- How one round button looks. Its times are in ms and stand still with the battle, but not in a dialogue: skills cool on.
-- Each is drawn as soon as the battle tells it: an icon that comes with it would look ready for a frame.
local Keys = require "App.Keys"
local View = require "Ui.View"

local SkillButton = View.define()

local BRIGHT, DIM = Color(1, 1, 1, 1), Color(1, 1, 1, 0.45)

-- Texts by tenths of a second: a fight should make no new ones.
local waitTexts = setmetatable({ [0] = "" }, { __index = function(texts, tenths)
  texts[tenths] = tenths < 100 and ("%.1f"):format(tenths / 10) or tostring(math.floor(tenths / 10))
  return texts[tenths]
end })

local now = Content.GetStepTime

function SkillButton:open(action, slot)
  self.action, self.slot, self.glows = action, slot, {}
  self.group, self.glow = self.root:Get(UiGroup), self:find("Glow")
  self.icon, self.wait, self.window = self:picture("Plate/Icon"), self:picture("Plate/Wait"), self:picture("Window")
  self.seconds, self.barred = self:label("Plate/Seconds"), self:find("Plate/Barred")
  self.root:Get(Button).Key = Keys.code(action)
  self:write("Cap/Letter", Keys.cap(action))
end

function SkillButton:setIcon(sprite)
  self.icon.Sprite, self.icon.Object.Active = sprite, sprite ~= nil
end

-- It glows as long as there is any reason to.
function SkillButton:setGlow(reason, isOn)
  self.glows[reason] = isOn or false
  local hasReason = false
  for _, holds in pairs(self.glows) do hasReason = hasReason or holds end
  self.glow.Active = hasReason
end

-- This changes with every blow, so only the icon shows it: whole buttons would flicker.
function SkillButton:setUsable(isUsable)
  self.icon.Color = isUsable and not self.isUnpaid and BRIGHT or DIM
end

function SkillButton:coolDown(length, left)
  self.waitLength, self.readyAt = math.max(length, 1), now() + left
  self:showTime(now())
end

-- The time to go on with a chain.
function SkillButton:openWindow(length)
  self.windowLength, self.windowEnds = math.max(length, 1), now() + length
  self:showTime(now())
end

function SkillButton:forbid(ms)
  self.allowedAt = now() + ms
  self:showTime(now())
end

-- For some time, or with none until it is told otherwise.
function SkillButton:setVisible(isVisible, ms)
  self.root.Active = isVisible
  self.flipsAt = ms and ms > 0 and now() + ms or nil
end

function SkillButton:showTime(time)
  if self.readyAt then
    local left = math.max(self.readyAt - time, 0)
    self.wait.FillAmount, self.seconds.Text = left / self.waitLength, waitTexts[math.ceil(left / 100)]
    if left == 0 then self.readyAt = nil end
  end
  if self.windowEnds then
    self.window.FillAmount = (self.windowEnds - time) / self.windowLength
    if time >= self.windowEnds then self.windowEnds = nil end
  end
  if self.allowedAt then
    self.barred.Active = time < self.allowedAt
    if time >= self.allowedAt then self.allowedAt = nil end
  end
  if self.flipsAt and time >= self.flipsAt then self:setVisible(not self.root.Active) end
end

return SkillButton
