-- Handles movement and aiming. Players aim by dragging a skill button, or with the movement keys while they hold a skill key.
local Keys = require "App.Keys"
local View = require "Ui.View"
local Views = require "Ui.Views"

local DirectionInput = View.define()

local ZERO = Vec2(0, 0)
local DEAD_ZONE = 0.25
local CURSOR_AIM = 2 -- aim type that moves a marker on the ground
local FIRST_KEY_ID = 1000 -- pointer ids from here on represent keys

local function isZero(direction) return rawequal(direction, ZERO) end

-- Rounds a direction to a multiple of 45 degrees, from -135 to 180. The battle supports only these eight directions.
local function toSnappedDegrees(direction)
  local degrees = math.floor(math.deg(math.atan2(direction.Y, direction.X)) / 45 + 0.5) * 45
  return degrees == -180 and 180 or degrees
end

function DirectionInput:open()
  self.manager, self.input, self.group = BattleManager.Instance, InputManager.Instance, self.root:GetOrAdd(UiGroup)
  self.stickDirection, self.arrow = ZERO, self:find("Aim")
  local stick = self:find("Stick"):Get(Joystick)
  local function onStickMoved(stickDirection) self:onStickMoved(stickDirection) end
  Keys.bindStick(stick)
  stick.Began:Add(onStickMoved)
  stick.Moved:Add(onStickMoved)
  stick.Ended:Add(onStickMoved)
end

function DirectionInput:onStickMoved(stickDirection)
  self.stickDirection = stickDirection.Length > DEAD_ZONE and stickDirection or ZERO
  if self.group.Interactable and not isZero(self.stickDirection) then Views.notify("PlayerActed", "move") end
  self:sendMovement(true)
end

function DirectionInput:isMovingCursor()
  return self.aimedButton and self.aimedButton.aim == CURSOR_AIM and self.manager:IsAiming(self.aimedButton.slot)
end

function DirectionInput:sendMovement(hasChanged)
  -- The stick does not move the hero while the controls are off, while a modal view is open or while the player aims with the stick.
  local isStickAiming = self.isAimedByKey and self:isMovingCursor()
  local direction = (isStickAiming or not self.group.Interactable or not self.input.Active or Views.isModal()) and ZERO or self.stickDirection
  -- Do not keep sending a zero direction during auto-battle or while input is disabled, because it would cancel the PlayerMove level action.
  if hasChanged or not isZero(direction) or self.input.Active and not self.manager.IsAutoFight then self.manager:ActorMove(direction) end
end

-- "pointer" is nil if the key was already down before the battle accepted input.
function DirectionInput:beginAim(button, pointer)
  self.aimedButton, self.isAimedByKey, self.dragDirection, self.degrees = button, not pointer or pointer.Id >= FIRST_KEY_ID, ZERO, 0
end

function DirectionInput:drag(button, pointer)
  if button ~= self.aimedButton then return end
  local area = button.root:Get(LayoutBox).ScreenRect
  local direction = pointer.Position - area.Center
  self.dragDirection = direction.Length > area.Width * DEAD_ZONE and direction or ZERO
end

-- Stops aiming and returns the last aim angle in degrees. Returns 0 if the given button was not used for aiming.
function DirectionInput:endAim(button)
  if button ~= self.aimedButton then return 0 end
  self.aimedButton, self.arrow.Active = nil, false
  self.manager:UpdateCursorDir(button.slot, ZERO)
  return self.degrees
end

function DirectionInput:aim()
  local direction = not self.group.Interactable and ZERO or self.isAimedByKey and self.stickDirection or self.dragDirection
  if self.aimedButton.aim == CURSOR_AIM and not self:isMovingCursor() then direction = ZERO end
  self.manager:UpdateCursorDir(self.aimedButton.slot, direction)
  self.arrow.Active = not isZero(direction) and self.aimedButton.aim ~= CURSOR_AIM
  if isZero(direction) then return end
  self.degrees = toSnappedDegrees(direction)
  if not self.arrow.Active then return end
  local hero = self.manager:GetMainActorSkillJoyTipInfo()
  self.arrow.Position, self.arrow.EulerAngles = Vec3(hero.X, hero.Y, 0), Vec3(0, 0, self.degrees)
end

function DirectionInput:update()
  self:sendMovement(false)
  if self.aimedButton then self:aim() end
end

function DirectionInput.on:GuideMove(isShown) self:find("Stick/Glow").Active = isShown end
function DirectionInput.on:GuideActionChanged(action) self:find("Stick/Glow").Active = action == "move" end

return DirectionInput
