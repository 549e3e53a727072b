-- Sends input from the movement stick and the skill buttons to the battle, and displays the state of the skills. Key presses are translated into pointer events
-- on the buttons.
local Session = require "App.Session"
local SkillButton = require "Views.Battle.SkillButton"
local DirectionInput = require "Views.Battle.DirectionInput"
local View = require "Ui.View"
local Views = require "Ui.Views"
local json = require "cjson"

local BattleControls = View.define()

local BUTTONS = {
  { "BtnAttack", "attack", 0 }, { "BtnSkill1", "skill1", 1 }, { "BtnSkill2", "skill2", 2 },
  { "BtnSkill3", "skill3", 3 }, { "BtnSkill4", "skill4", 4 }, { "BtnDodge", "dodge", 8 }, { "BtnItem", "item" },
  { "BtnSpecial", "item", 6 }, -- only in tavern battles, which have no items
}
local ATTACK = 0
local DODGE, EDITOR_DODGE = 8, 80 -- slots of the dodge skill in normal battles and in the battle editor
local NO_AIM = -1
local MIN_BREAK_DELAY = 350 -- ms for which a skill that the player can break off ignores its button. Each ignored press restarts this time
local MAX_WAIT = 0.4 -- seconds for which a press waits until the fight starts or continues, unless its key is held
local MIN_ALPHA = 0.01 -- fully transparent buttons would not receive pointer events

-- Returns whether the mouse button or finger with the given pointer id is down. Always returns false for keys.
local function isPointerDown(id)
  for i = 0, Input.Pointers.Count - 1 do
    if Input.Pointers[i].Id == id then return Input.Pointers[i].IsDown end
  end
  return false
end

function BattleControls:open()
  self.manager, self.input, self.group = BattleManager.Instance, InputManager.Instance, self.root:GetOrAdd(UiGroup)
  self.directionInput = self:addPart(DirectionInput)
  self.buttons, self.buttonsBySlot = {}, {}
  for i, row in ipairs(BUTTONS) do
    local button = SkillButton:attach(self:find(row[1]), row[2], row[3])
    local pointerEvents = button.root:Get(PointerEvents)
    pointerEvents.Down:Add(function(pointer) self:press(button, pointer) end)
    local function drag(pointer) self.directionInput:drag(button, pointer) end
    pointerEvents.DragBegan:Add(drag)
    pointerEvents.Drag:Add(drag)
    pointerEvents.Up:Add(function() self:release(button) end)
    self.buttons[i] = button
    if button.slot then self.buttonsBySlot[button.slot] = button else self.item = button end
  end
  self.item:setIcon(GameApi.Load("UI/Sprite/ItemIcon/Tea", Sprite))
  self.item:setVisible(false)
end

function BattleControls:acceptsInput()
  return self.input.Active and not self.isPaused and not self.isTalking
end

function BattleControls:canCast()
  return self:acceptsInput() and GameApi.IsFightRunning()
end

function BattleControls:press(button, pointer)
  if pointer and isPointerDown(pointer.Id) then button.pointerId = pointer.Id end
  Views.notify("PlayerActed", button.action) -- must be first: it resumes the battle if a guide tip was waiting for this action
  if button.slot and not self:canCast() then return end
  button.waitsUntil, button.isPressHandled = nil, true
  if not self:acceptsInput() or button.lacksEnergy then return end
  if button == self.item then return self.manager:UseItem(self.itemId or 0) end
  local time = GameApi.GetElapsedSimulationMs()
  if button == self.breakButton then
    if time < self.breakableAt then
      self.breakableAt = time + MIN_BREAK_DELAY
    else
      self.manager:FreeSkill(button.slot, InputStatus.ManualBreak, 0)
    end
    return
  end
  button.isHeld = true
  if button.aim then
    self.directionInput:beginAim(button, pointer)
    self.manager:PressSkillJoystick(button.slot)
  else
    self.manager:FreeSkill(button.slot, InputStatus.Down, 0)
  end
end

-- Releases a skill button, even if input is disabled. During a pause, the release takes effect when the battle resumes.
function BattleControls:release(button)
  if not button.isHeld then return end
  button.isHeld = false
  self.manager:FreeSkill(button.slot, InputStatus.Up, self.directionInput:endAim(button))
end

function BattleControls:update()
  local time = GameApi.GetElapsedSimulationMs()
  for i = 1, #self.buttons do
    local button = self.buttons[i]
    button:updateTimers(time)
    if not button.root.Active then self:release(button) end
    if button.slot then self:updateWaitingPress(button) end
  end
  -- Repeats the attack until the button is released. Must be called in each frame, because the player's hero can change between two rounds.
  local attack = self.buttonsBySlot[ATTACK]
  if attack.isHeld and not attack.aim then self.manager:FreeSkill(ATTACK, InputStatus.LongPress, 0) end
end

-- Returns whether the player holds the button's key, or the mouse button or finger that pressed the button.
local function isDown(button)
  if button.pointerId and not isPointerDown(button.pointerId) then button.pointerId = nil end
  return button.pointerId ~= nil or Input.IsKeyDown(button.key)
end

-- Presses a button as soon as the battle accepts it, if the player has pressed its key too early, for example during a countdown, a pause or a dialogue.
function BattleControls:updateWaitingPress(button)
  local isButtonDown = isDown(button)
  local isNewPress = isButtonDown and not button.wasDown or Input.IsKeyPressed(button.key)
  if isNewPress and not button.isPressHandled then button.waitsUntil = Clock.RealTime + MAX_WAIT end
  button.wasDown, button.isPressHandled = isButtonDown, false
  if button.isPressedLate and not isButtonDown then -- there is no pointer event for the release
    button.isPressedLate = false
    self:release(button)
  end
  local isRepeated = button.slot == ATTACK and not button.lacksEnergy
  local isWaiting = isButtonDown and (button.waitsUntil or isRepeated) or Clock.RealTime < (button.waitsUntil or 0)
  if not isWaiting or button == self.breakButton or Ui.IsTyping then -- a key that enters text must not cast a skill
    button.waitsUntil = nil
  elseif not button.isHeld and button.root.Active and self.group.Interactable and self:canCast() and not Views.isModal() then
    button.isPressedLate = true
    self:press(button, button.pointerId and { Id = button.pointerId })
  end
end

-- Releases all buttons when the battle view is hidden, because hidden buttons receive no pointer events. If the player still holds the attack key or button
-- when the view is shown again, the attack continues.
function BattleControls.on:Hidden()
  for _, button in ipairs(self.buttons) do self:release(button) end
end

function BattleControls.on:PauseBattle() self.isPaused = true end
function BattleControls.on:ResumeBattle() self.isPaused = false end
function BattleControls.on:PauseBattleViewTicking(isTalking) self.isTalking = isTalking end

function BattleControls:setDodgeSlot(slot)
  local button = self.buttonsBySlot[DODGE] or self.buttonsBySlot[EDITOR_DODGE]
  self.buttonsBySlot[button.slot] = nil
  self.buttonsBySlot[slot], button.slot = button, slot
end

function BattleControls.on:BattleViewResetSkills(page)
  self.page = page
  local slots, skills = json.decode(page).slots, {}
  for _, entry in ipairs(type(slots) == "table" and slots or {}) do skills[entry.slotId] = entry.skillId end
  self:setDodgeSlot(skills[EDITOR_DODGE] and EDITOR_DODGE or DODGE)
  for slot, button in pairs(self.buttonsBySlot) do
    button.baseIcon = skills[slot] and GameApi.LoadSkillIcon(skills[slot])
    button:setIcon(button.baseIcon)
    button:setVisible(skills[slot] ~= nil and not self.isSpectating and not button.isLocked)
  end
end

function BattleControls:showItem()
  local isForbidden = self.manager:IsDragonConferenceLevel() or self.manager:IsCindralLevel()
  self.item:setVisible((self.itemId or 0) ~= 0 and not isForbidden and not self.isSpectating)
end

function BattleControls.on:BattleViewUpdateItem(id, count, cooldown)
  self.itemId = id
  self:showItem()
  self.item:showUsable(count > 0)
  self.item:setText("Count", tostring(count))
  self.item:startCooldown(cooldown, cooldown)
end

-- Returns an event handler that takes a slot id and calls `handler` on the button of that slot.
local function forwardToButton(handler)
  return function(self, slot, ...)
    if self.buttonsBySlot[slot] then handler(self.buttonsBySlot[slot], ...) end
  end
end

BattleControls.on.BattleViewSkillCD = forwardToButton(function(button, length) button:startCooldown(length, length) end)
BattleControls.on.BattleViewSkillCDUpdate = forwardToButton(SkillButton.startCooldown)
BattleControls.on.BattleViewSkillCDFinish = forwardToButton(function(button) button:startCooldown(0, 0) end)
BattleControls.on.BattleViewSkillForbidTime = forwardToButton(SkillButton.disableFor)
BattleControls.on.SetSlotVisible = forwardToButton(SkillButton.setVisible)
BattleControls.on.ShowSkillActiveEff = forwardToButton(function(button, isOn) button:setGlow("script", isOn) end)
BattleControls.on.BattleViewUpdateComboPhase = forwardToButton(function(button, _, ms) button:showComboWindow(ms) end)
BattleControls.on.BattleViewUpdateSkillJoystick = forwardToButton(function(button, _, _, kind) button.aim = kind ~= NO_AIM and kind or nil end)
BattleControls.on.UpdateSkillFreeingSkillJoyCanUse = forwardToButton(function(button, canUse, kind) button.aim = canUse and kind ~= NO_AIM and kind or nil end)

-- Shows the skill that the button casts next. "ms" is the time left to cast this skill, or 0 if there is no time limit.
BattleControls.on.BattleViewUpdateSkillGroupPhase = forwardToButton(function(button, skillId, ms)
  local icon = GameApi.LoadSkillIcon(skillId) or button.baseIcon
  button:setIcon(icon)
  button:setGlow("offer", icon ~= button.baseIcon)
  button:showComboWindow(ms)
end)

function BattleControls.on:UpdateSlotSkillStatus(slots, states)
  for i = 0, slots.Count - 1 do
    if self.buttonsBySlot[slots[i]] then self.buttonsBySlot[slots[i]]:showUsable(states[i]) end
  end
end

-- Multiplayer

function BattleControls.on:ResetPvpUIData()
  for _, button in ipairs(self.buttons) do button:startCooldown(0, 0) end
end

function BattleControls.on:SpectatingChanged(isSpectating)
  if isSpectating == (self.isSpectating or false) then return end
  self.isSpectating, self:find("Stick").Active = isSpectating, not isSpectating
  if self.page then BattleControls.on.BattleViewResetSkills(self, self.page) end
  self:showItem()
end

-- A defeated player becomes a spectator.
function BattleControls.on:Battle_HeroDead(roleId)
  if self.manager:IsMultiPlayer() and tostring(roleId) == tostring(Session.getRoleId()) then BattleControls.on.SpectatingChanged(self, true) end
end

function BattleControls.on:Battle_HeroRebirth(roleId)
  if tostring(roleId) == tostring(Session.getRoleId()) then BattleControls.on.SpectatingChanged(self, false) end
end

function BattleControls.on:UpdateTavrenSkillStatus(slots, states)
  for i = 0, slots.Count - 1 do
    local button = self.buttonsBySlot[slots[i]]
    if button then
      button.lacksEnergy = not states[i]
      button:showUsable(states[i])
      button:setGlow("beans", states[i])
    end
  end
end

-- Sets the opacity of parts of the UI. "groups" can contain 1 (the hero's status), 2 (the joystick) and 3 (the buttons).
function BattleControls.on:SkillActionUIAlphe(groups, alpha)
  if groups:Contains(1) then self:find("Hero"):GetOrAdd(UiGroup).Alpha = alpha end
  if groups:Contains(2) then self:find("Stick"):Get(UiGroup).Alpha = alpha end
  if not groups:Contains(3) then return end
  for _, button in ipairs(self.buttons) do button.group.Alpha = math.max(alpha, MIN_ALPHA) end
end

function BattleControls.on:SetManualBreakTip(slot, isShown)
  if self.breakButton then self.breakButton:find("Break").Active = false end
  if isShown and not self.breakButton then self.breakableAt = GameApi.GetElapsedSimulationMs() + MIN_BREAK_DELAY end
  self.breakButton = isShown and self.buttonsBySlot[slot] or nil
  if self.breakButton then self.breakButton:find("Break").Active = true end
end

-- Tutorials

-- Hides all skill buttons until the level shows them one by one.
function BattleControls.on:HideSkillSlots()
  for _, button in pairs(self.buttonsBySlot) do
    button.isLocked = true
    button:setVisible(false)
  end
end

local function unlock(button, startScale)
  button.isLocked = false
  button:popIn(nil, startScale)
end

BattleControls.on.BattleViewShowSlot = forwardToButton(function(button)
  if not button.root.Active then unlock(button, 0.2) end
end)
BattleControls.on.BubbletShowSlot = forwardToButton(function(button) unlock(button, 1.6) end)

function BattleControls.on:GuideCombo(step) self.buttonsBySlot[ATTACK]:setGlow("combo", step > 0) end

function BattleControls.on:GuideActionChanged(action)
  for _, button in ipairs(self.buttons) do button:setGlow("guide", button.action == action) end
end

return BattleControls
