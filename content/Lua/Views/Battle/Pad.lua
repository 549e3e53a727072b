-- The stick and the buttons: what the player does goes to the battle, and what the battle says of the skills to the buttons.
-- A key is a finger on its button, so keys, mouse and touch take one way.
local Session = require "App.Session"
local SkillButton = require "Views.Battle.SkillButton"
local Steering = require "Views.Battle.Steering"
local View = require "Ui.View"
local Views = require "Ui.Views"
local json = require "cjson"

local Pad = View.define()

local BUTTONS = {
  { "BtnAttack", "attack", 0 }, { "BtnSkill1", "skill1", 1 }, { "BtnSkill2", "skill2", 2 },
  { "BtnSkill3", "skill3", 3 }, { "BtnSkill4", "skill4", 4 }, { "BtnDodge", "dodge", 8 }, { "BtnItem", "item" },
  { "BtnSpecial", "item", 6 }, -- of taverns, where nobody has an item
}
local ATTACK = 0
local DODGE, EDITORS_DODGE = 8, 80 -- the sample's heroes and the battle editor's pages have it on different slots
local NO_AIM = -1
local REPEAT = 150 -- ms between the presses of a held attack
local FAINTEST = 0.01 -- a button that is not drawn cannot be pressed

function Pad:open()
  self.manager, self.input, self.group = BattleManager.Instance, InputManager.Instance, self.root:GetOrAdd(UiGroup)
  self.steering = self:addPart(Steering)
  self.buttons, self.bySlot = {}, {}
  for i, row in ipairs(BUTTONS) do
    local button = SkillButton:over(self:find(row[1]), row[2], row[3])
    local touch = button.root:Get(PointerEvents)
    touch.Down:Add(function(pointer) self:press(button, pointer) end)
    touch.Drag:Add(function(pointer) self.steering:drag(button, pointer) end)
    touch.Up:Add(function() self:release(button) end)
    self.buttons[i] = button
    if button.slot then self.bySlot[button.slot] = button else self.item = button end
  end
  self.item:setIcon(Content.Load("UI/Sprite/ItemIcon/Tea", Sprite))
  self.item:setVisible(false)
end

function Pad:isHeard()
  return self.input.Active and not self.isPaused and not self.isTalking
end

function Pad:press(button, pointer)
  if not self.group.Interactable then return end
  Views.tell("PlayerDid", button.action) -- first: a guide that waits for this press ends its pause
  if not self:isHeard() or button.isUnpaid then return end
  if button == self.item then return self.manager:UseItem(self.itemId or 0) end
  if button == self.breaker then return self.manager:FreeSkill(button.slot, InputStatus.ManualBreak, 0) end
  button.isHeld, button.pressedAt = true, Content.GetStepTime()
  if button.aim then
    self.steering:beginAim(button, pointer)
    self.manager:PressSkillJoystick(button.slot)
  else
    self.manager:FreeSkill(button.slot, InputStatus.Down, 0)
  end
end

-- The battle hears it at any time, and a pause keeps it for later.
function Pad:release(button)
  if not button.isHeld then return end
  button.isHeld = false
  self.manager:FreeSkill(button.slot, InputStatus.Up, self.steering:endAim(button))
end

function Pad:update()
  local time = Content.GetStepTime()
  for i = 1, #self.buttons do
    local button = self.buttons[i]
    button:showTime(time)
    if not button.root.Active then self:release(button) end
  end
  self:repeatPress(self.bySlot[ATTACK], time)
end

function Pad:repeatPress(button, time)
  if not button.isHeld or button.aim or time < button.pressedAt + REPEAT then return end
  button.pressedAt = time
  self.manager:FreeSkill(button.slot, InputStatus.Down, 0)
end

function Pad.on:PauseBattle() self.isPaused = true end
function Pad.on:ResumeBattle() self.isPaused = false end
function Pad.on:PauseBattleViewTicking(isTalking) self.isTalking = isTalking end

function Pad:moveDodge(slot)
  local button = self.bySlot[DODGE] or self.bySlot[EDITORS_DODGE]
  self.bySlot[button.slot] = nil
  self.bySlot[slot], button.slot = button, slot
end

function Pad.on:BattleViewResetSkills(page)
  self.page = page
  local slots, skills = json.decode(page).slots, {}
  for _, entry in ipairs(type(slots) == "table" and slots or {}) do skills[entry.slotId] = entry.skillId end
  self:moveDodge(skills[EDITORS_DODGE] and EDITORS_DODGE or DODGE)
  for slot, button in pairs(self.bySlot) do
    button.ownIcon = skills[slot] and Content.LoadSkillIcon(skills[slot])
    button:setIcon(button.ownIcon)
    button:setVisible(skills[slot] ~= nil and not self.isWatching)
  end
end

function Pad:showItem()
  local isForbidden = self.manager:IsDragonConferenceLevel() or self.manager:IsCindralLevel()
  self.item:setVisible((self.itemId or 0) ~= 0 and not isForbidden and not self.isWatching)
end

function Pad.on:BattleViewUpdateItem(id, count, wait)
  self.itemId = id
  self:showItem()
  self.item:setUsable(count > 0)
  self.item:write("Count", tostring(count))
  self.item:coolDown(wait, wait)
end

-- Makes the handler of a call whose first value is a slot.
local function ofButton(handler)
  return function(self, slot, ...)
    if self.bySlot[slot] then handler(self.bySlot[slot], ...) end
  end
end

Pad.on.BattleViewSkillCD = ofButton(function(button, length) button:coolDown(length, length) end)
Pad.on.BattleViewSkillCDUpdate = ofButton(SkillButton.coolDown)
Pad.on.BattleViewSkillCDFinish = ofButton(function(button) button:coolDown(0, 0) end)
Pad.on.BattleViewSkillForbidTime = ofButton(SkillButton.forbid)
Pad.on.SetSlotVisible = ofButton(SkillButton.setVisible)
Pad.on.ShowSkillActiveEff = ofButton(function(button, isOn) button:setGlow("script", isOn) end)
Pad.on.BattleViewUpdateComboPhase = ofButton(function(button, _, ms) button:openWindow(ms) end)
Pad.on.BattleViewUpdateSkillJoystick = ofButton(function(button, _, _, kind) button.aim = kind ~= NO_AIM and kind or nil end)
Pad.on.UpdateSkillFreeingSkillJoyCanUse = ofButton(function(button, canUse, kind) button.aim = canUse and kind ~= NO_AIM and kind or nil end)

-- The next skill of a group, or one that is offered for a moment.
Pad.on.BattleViewUpdateSkillGroupPhase = ofButton(function(button, skillId, ms)
  local icon = Content.LoadSkillIcon(skillId) or button.ownIcon
  button:setIcon(icon)
  button:setGlow("offer", icon ~= button.ownIcon)
  button:openWindow(ms)
end)

function Pad.on:UpdateSlotSkillStatus(slots, states)
  for i = 0, slots.Count - 1 do
    if self.bySlot[slots[i]] then self.bySlot[slots[i]]:setUsable(states[i]) end
  end
end

-- What a battle of several players does with the buttons

function Pad.on:ResetPvpUIData()
  for _, button in ipairs(self.buttons) do
    button.aim = nil
    button:coolDown(0, 0)
  end
end

function Pad.on:Watching(isWatching)
  if isWatching == (self.isWatching or false) then return end
  self.isWatching, self:find("Stick").Active = isWatching, not isWatching
  if self.page then Pad.on.BattleViewResetSkills(self, self.page) end
  self:showItem()
end

-- Whoever has fallen watches the others.
function Pad.on:Battle_HeroDead(roleId)
  if self.manager:IsMultiPlayer() and tostring(roleId) == tostring(Session.roleId()) then Pad.on.Watching(self, true) end
end

function Pad.on:Battle_HeroRebirth(roleId)
  if tostring(roleId) == tostring(Session.roleId()) then Pad.on.Watching(self, false) end
end

function Pad.on:UpdateTavrenSkillStatus(slots, states)
  for i = 0, slots.Count - 1 do
    local button = self.bySlot[slots[i]]
    if button then
      button.isUnpaid = not states[i]
      button:setUsable(states[i])
      button:setGlow("beans", states[i])
    end
  end
end

-- Timelines fade 1 the hero's corner, 2 the stick, 3 the buttons.
function Pad.on:SkillActionUIAlphe(places, alpha)
  if places:Contains(1) then self:find("Hero"):GetOrAdd(UiGroup).Alpha = alpha end
  if places:Contains(2) then self:find("Stick"):Get(UiGroup).Alpha = alpha end
  if not places:Contains(3) then return end
  for _, button in ipairs(self.buttons) do button.group.Alpha = math.max(alpha, FAINTEST) end
end

function Pad.on:SetManualBreakTip(slot, isShown)
  if self.breaker then self.breaker:find("Break").Active = false end
  self.breaker = isShown and self.bySlot[slot] or nil
  if self.breaker then self.breaker:find("Break").Active = true end
end

-- What a lesson does with the buttons

function Pad.on:HideSkillSlots()
  for _, button in pairs(self.bySlot) do button:setVisible(false) end
end

Pad.on.BattleViewShowSlot = ofButton(function(button) button:pop(nil, 0.2) end)
Pad.on.BubbletShowSlot = ofButton(function(button) button:pop(nil, 1.6) end)

function Pad.on:GuideCombo(step) self.bySlot[ATTACK]:setGlow("combo", step > 0) end

function Pad.on:GuideAsksFor(action)
  for _, button in ipairs(self.buttons) do button:setGlow("guide", button.action == action) end
end

return Pad
