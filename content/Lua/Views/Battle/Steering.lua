-- Where the hero runs, and where a held skill is aimed. A finger aims by dragging; a key cannot, so then the stick does.
local Keys = require "App.Keys"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Steering = View.define()

local STILL = Vec2(0, 0)
local DEAD_ZONE = 0.25
local CURSOR = 2 -- the kind of aim that moves a mark over the floor
local FIRST_KEY = 1000 -- of the pointers' ids

local function isStill(way) return rawequal(way, STILL) end

-- In the eight directions that the battle knows, from -135 to 180.
local function degreesOf(way)
  local degrees = math.floor(math.deg(math.atan2(way.Y, way.X)) / 45 + 0.5) * 45
  return degrees == -180 and 180 or degrees
end

function Steering:open()
  self.manager, self.input, self.group = BattleManager.Instance, InputManager.Instance, self.root:GetOrAdd(UiGroup)
  self.push, self.arrow = STILL, self:find("Aim")
  local stick = self:find("Stick"):Get(Joystick)
  local function follow(push) self:follow(push) end
  Keys.workStick(stick)
  stick.Began:Add(follow)
  stick.Moved:Add(follow)
  stick.Ended:Add(follow)
end

function Steering:follow(push)
  self.push = push.Length > DEAD_ZONE and self.group.Interactable and push or STILL
  if not isStill(self.push) then Views.tell("PlayerDid", "move") end
  self:steer(true)
end

function Steering:hasMark()
  return self.aimed and self.aimed.aim == CURSOR and self.manager:IsAiming(self.aimed.slot)
end

-- A menu or the mark of an aimed skill may take the stick away in any frame, and give it back. But a stick at rest leaves auto-fight alone.
function Steering:steer(hasChanged)
  local isTaken = self.isAimedByKey and self:hasMark()
  local way = (isTaken or not self.input.Active or Views.isModal()) and STILL or self.push
  if hasChanged or not isStill(way) or self.input.Active and not self.manager.IsAutoFight then self.manager:ActorMove(way) end
end

function Steering:beginAim(button, pointer)
  self.aimed, self.isAimedByKey, self.dragged, self.degrees = button, pointer.Id >= FIRST_KEY, STILL, 0
end

function Steering:drag(button, pointer)
  if button ~= self.aimed then return end
  local area = button.root:Get(LayoutBox).ScreenRect
  local way = pointer.Position - area.Center
  self.dragged = way.Length > area.Width * DEAD_ZONE and way or STILL
end

-- Answers the angle at which the button was aimed last.
function Steering:endAim(button)
  if button ~= self.aimed then return 0 end
  self.aimed, self.arrow.Active = nil, false
  self.manager:UpdateCursorDir(button.slot, STILL)
  return self.degrees
end

function Steering:aim()
  local way = self.isAimedByKey and self.push or self.dragged
  if self.aimed.aim == CURSOR and not self:hasMark() then way = STILL end
  self.manager:UpdateCursorDir(self.aimed.slot, way)
  self.arrow.Active = not isStill(way) and self.aimed.aim ~= CURSOR
  if isStill(way) then return end
  self.degrees = degreesOf(way)
  if not self.arrow.Active then return end
  local hero = self.manager:GetMainActorSkillJoyTipInfo()
  self.arrow.Position, self.arrow.EulerAngles = Vec3(hero.X, hero.Y, 0), Vec3(0, 0, self.degrees)
end

function Steering:update()
  self:steer(false)
  if self.aimed then self:aim() end
end

function Steering.on:GuideMove(isShown) self:find("Stick/Glow").Active = isShown end
function Steering.on:GuideAsksFor(action) self:find("Stick/Glow").Active = action == "move" end

return Steering
