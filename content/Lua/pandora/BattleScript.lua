-- What the sample's battle scripts share. A script writes Start(args), and Stop() if it has something to take back.
-- Listeners and timers belong to the unit and would outlive the script; those made with On, After and Every end with it.
local BattleScript = {}
BattleScript.__index = BattleScript

-- The numbers of BATTLE_UNIT_EVENT that the sample hears, and what each tells.
BattleScript.Event = {
  HurtTarget = 9, -- victim, skill, skill hash, attacker, battle effect, ...
  SkillFinished = 15, -- caster, skill hash, skill, ...
  SkillBroken = 16, -- skill, ...
  RegionEntered = 24, -- who has stepped in
  SkillCast = 35, -- skill, ...
  SavedFromDeath = 58, -- uid of the script that gave the protection
  HpLocked = 69, -- true or false
}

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

function BattleScript:OnDispose()
  if self.isWaiting then
    PandoraSystem.RemoveUnitEvents(self.owner, self)
    PandoraSystem.DestroyUnitTimer(self.owner, self)
  end
  self:Stop()
end

function BattleScript:Stop() end

function BattleScript:Finish()
  PandoraSystem.FinishPandora(self.owner, self.uid)
end

-- Calls handler(self, event, args) whenever the owner has that event.
function BattleScript:On(event, handler)
  self.isWaiting = true
  PandoraSystem.RegisterUnitEvent(self.owner, event, self, handler)
end

-- Calls handler(self) once after so many ms. All timers of a unit share their names, so the uid makes this one the script's own.
function BattleScript:After(name, ms, handler)
  self.isWaiting = true
  PandoraSystem.AddUnitTimer(self.owner, name .. self.uid, ms, self, handler)
end

function BattleScript:Every(name, ms, handler)
  self.isWaiting = true
  PandoraSystem.AddUnitLooperTimer(self.owner, name .. self.uid, ms, self, handler)
end

function BattleScript.IsHero(unit)
  for _, hero in ipairs(PandoraSystem.GetAllHeros() or {}) do
    if hero == unit then
      return true
    end
  end
  return false
end

function BattleScript:Cancel(name)
  PandoraSystem.DestroyUnitTimer(self.owner, name .. self.uid)
end

return BattleScript
