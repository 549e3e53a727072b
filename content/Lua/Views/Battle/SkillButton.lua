-- Displays a skill button. Its timers use simulation time in ms, which stops during a pause but not during a dialogue. Each timer updates the display as soon
-- as it starts. Otherwise, a skill that was just cast would look ready for one frame.
local Keys = require "App.Keys"
local View = require "Ui.View"

local SkillButton = View.define()

local USABLE_COLOR, UNUSABLE_COLOR = Color(1, 1, 1, 1), Color(1, 1, 1, 0.45)

-- Caches the cooldown texts to avoid allocations. The keys are tenths of a second.
local cooldownTexts = setmetatable({ [0] = "" }, { __index = function(texts, tenths)
  texts[tenths] = tenths < 100 and ("%.1f"):format(tenths / 10) or tostring(math.floor(tenths / 10))
  return texts[tenths]
end })

local now = GameApi.GetElapsedSimulationMs

function SkillButton:open(action, slot)
  self.action, self.slot, self.glows = action, slot, {}
  self.group, self.glow = self.root:Get(UiGroup), self:find("Glow")
  self.icon, self.cooldownFill, self.comboFill = self:getImage("Plate/Icon"), self:getImage("Plate/Wait"), self:getImage("Window")
  self.seconds, self.disabledMark = self:getLabel("Plate/Seconds"), self:find("Plate/Barred")
  self.key = Keys.getKey(action)
  self.root:Get(Button).Key = self.key
  self:setText("Cap/Letter", Keys.getLabel(action))
end

function SkillButton:setIcon(sprite)
  self.icon.Sprite, self.icon.SceneObject.Active = sprite, sprite ~= nil
end

-- Sets or clears a reason for highlighting the button. It is highlighted while there is at least one reason.
function SkillButton:setGlow(reason, isOn)
  self.glows[reason] = isOn or false
  local hasReason = false
  for _, isActive in pairs(self.glows) do hasReason = hasReason or isActive end
  self.glow.Active = hasReason
end

-- Dims the icon while the skill cannot be used. Do not dim the whole button, because it would flicker with every attack.
function SkillButton:showUsable(isUsable)
  self.icon.Color = isUsable and not self.lacksEnergy and USABLE_COLOR or UNUSABLE_COLOR
end

function SkillButton:startCooldown(duration, remaining)
  self.cooldownDuration, self.readyAt = math.max(duration, 1), now() + remaining
  self:updateTimers(now())
end

-- Starts the timer that shows how much time is left to cast the next skill of a combo.
function SkillButton:showComboWindow(duration)
  self.comboDuration, self.comboEndsAt = math.max(duration, 1), now() + duration
  self:updateTimers(now())
end

function SkillButton:disableFor(ms)
  self.enabledAt = now() + ms
  self:updateTimers(now())
end

-- Shows or hides the button. If "ms" is greater than 0, the change is reverted after that many milliseconds.
function SkillButton:setVisible(isVisible, ms)
  self.root.Active = isVisible
  self.visibilityChangesAt = ms and ms > 0 and now() + ms or nil
end

function SkillButton:updateTimers(time)
  if self.readyAt then
    local remaining = math.max(self.readyAt - time, 0)
    self.cooldownFill.FillAmount, self.seconds.Text = remaining / self.cooldownDuration, cooldownTexts[math.ceil(remaining / 100)]
    if remaining == 0 then self.readyAt = nil end
  end
  if self.comboEndsAt then
    self.comboFill.FillAmount = (self.comboEndsAt - time) / self.comboDuration
    if time >= self.comboEndsAt then self.comboEndsAt = nil end
  end
  if self.enabledAt then
    self.disabledMark.Active = time < self.enabledAt
    if time >= self.enabledAt then self.enabledAt = nil end
  end
  if self.visibilityChangesAt and time >= self.visibilityChangesAt then self:setVisible(not self.root.Active) end
end

return SkillButton
