-- Notifies the tutorial level when it is time to teach the player to dodge. Until then, the puffcap cannot be defeated. The best moment is when a hero stands in
-- the red warning area of the puffcap's attack. Players who avoid these areas must not have to wait for this: once the puffcap has lost enough HP, it attacks as
-- soon as possible, and any warning area will do.
local BattleScript = require "pandora.BattleScript"

LessonPuffcap = BattleScript.Define()

local HP_LIMIT = 300 -- thousandths of max HP

-- The warning areas, keyed by skill id. "distance" (from the unit to the centre of the area), "rangeX" and "rangeZ" (half the side lengths) are in
-- ten-thousandths of a world unit. "delay" is in ms.
local WARNING_AREAS = {
  [30200] = { distance = 0, rangeX = 16000, rangeZ = 16000, delay = 250 }, -- Puffcap_Spores
  [30210] = { distance = 42000, rangeX = 12000, rangeZ = 11000, delay = 700 }, -- Puffcap_Lob
}

local DODGES = { 10600, 20600 }
local STATES_WITHOUT_DODGE = {
  [ACTION_STATE.Hurt] = true, [ACTION_STATE.Stun] = true, [ACTION_STATE.Sleep] = true, [ACTION_STATE.Lying] = true, [ACTION_STATE.Air] = true,
  [ACTION_STATE.Float] = true, [ACTION_STATE.Fall] = true, [ACTION_STATE.Dead] = true,
}

function LessonPuffcap:Start()
  PandoraSystem.SetUnitCanLockHp(self.owner, true, HP_LIMIT)
  self:On(BATTLE_UNIT_EVENT.OnLuaFreeSkill, self.OnCast)
  self:On(BATTLE_UNIT_EVENT.OnUnitLockHpToggle, self.OnHpLocked)
end

function LessonPuffcap:OnCast(_, args)
  self.warningArea = WARNING_AREAS[args[1]]
  if self.warningArea then
    self:After("look", self.warningArea.delay, self.CheckHeroes)
  end
end

function LessonPuffcap:CheckHeroes()
  local x, _, z = unpack(PandoraSystem.GetUnitPosition(self.owner))
  x = x + PandoraSystem.GetUnitFace(self.owner) * self.warningArea.distance
  for _, hero in ipairs(PandoraSystem.GetAllHeros() or {}) do
    local heroX, _, heroZ = unpack(PandoraSystem.GetUnitPosition(hero))
    local isInArea = math.abs(heroX - x) < self.warningArea.rangeX and math.abs(heroZ - z) < self.warningArea.rangeZ
    if (isInArea or self.isAtLimit) and not STATES_WITHOUT_DODGE[PandoraSystem.GetUnitActionState(hero)] then
      -- The level pauses the battle until the player dodges, so the dodge must be ready.
      for _, dodge in ipairs(DODGES) do
        PandoraSystem.ReduceInCoolDownSkillCD(hero, dodge, 1000, true)
      end
      PandoraSystem.SendScenePhaseCustomEvent("TeachDodge")
      return self:Finish()
    end
  end
  if self.isAtLimit then self:ClearCooldowns() end
end

function LessonPuffcap:OnHpLocked(_, args)
  self.isAtLimit = args[1]
  if self.isAtLimit then self:ClearCooldowns() end
end

function LessonPuffcap:ClearCooldowns()
  PandoraSystem.ReduceInCoolDownSkillCD(self.owner, 0, 1000, true)
end

function LessonPuffcap:Stop()
  PandoraSystem.SetUnitCanLockHp(self.owner, false)
  PandoraSystem.SetUnitLockHpStatus(self.owner, false)
end
