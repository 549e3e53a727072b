-- The base class for battle scripts. A script defines Start(args), and Stop(isDying) if it has changes to revert.
-- Register listeners and timers with On, After and Every, so that they are removed when the script ends.
---@class BattleScript
---@field owner integer
---@field uid integer
---@field configId integer
local BattleScript = {}
BattleScript.__index = BattleScript

function BattleScript.Define()
  local script = setmetatable({}, BattleScript)
  script.__index = script
  return script
end

function BattleScript:new()
  return setmetatable({}, self)
end

function BattleScript:OnInit(ownerId, uid, _, configId, args)
  self.owner, self.uid, self.configId = ownerId, uid, configId
  self:Start(args)
end

function BattleScript:OnDispose(isDying)
  if self.hasCallbacks then
    PandoraSystem.RemoveUnitEvents(self.owner, self)
    PandoraSystem.DestroyUnitTimer(self.owner, self)
  end
  self:Stop(isDying)
end

-- isDying is true if the script ends because its owner dies.
---@param isDying boolean
function BattleScript:Stop(isDying) end

function BattleScript:Finish()
  PandoraSystem.FinishPandora(self.owner, self.uid)
end

-- Raises an error if the value is nil. Without this check, a listener or timer with a misspelt function name would never run, and no error would be reported.
local function requireValue(what, value)
  if value == nil then error(what .. " expected, got nil: is its name misspelt?", 3) end
end

-- Calls handler(self, event, args) each time the owner triggers the given BATTLE_UNIT_EVENT.
function BattleScript:On(event, handler)
  requireValue("event", event)
  requireValue("function", handler)
  self.hasCallbacks = true
  PandoraSystem.RegisterUnitEvent(self.owner, event, self, handler)
end

-- Calls handler(self) once after the given time. Appends the script's uid to the timer name to prevent conflicts with other scripts on the same unit.
function BattleScript:After(name, ms, handler)
  requireValue("function", handler)
  self.hasCallbacks = true
  PandoraSystem.AddUnitTimer(self.owner, name .. self.uid, ms, self, handler)
end

function BattleScript:Every(name, ms, handler)
  requireValue("function", handler)
  self.hasCallbacks = true
  PandoraSystem.AddUnitLooperTimer(self.owner, name .. self.uid, ms, self, handler)
end

function BattleScript.IsHero(unit)
  return PandoraSystem.IsHero(unit)
end

function BattleScript:Cancel(name)
  PandoraSystem.DestroyUnitTimer(self.owner, name .. self.uid)
end

return BattleScript
