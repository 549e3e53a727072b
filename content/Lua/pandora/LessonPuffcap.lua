-- Tells the lesson when the red ground of its puffcap lies under a hero. Until then the puffcap does not fall.
local BattleScript = require "pandora.BattleScript"

LessonPuffcap = BattleScript.Define()

local HP_LIMIT = 300 -- thousandths of max HP

-- By skill: how far ahead the ground is red, how far from its middle, and from when it surely shows, in ms.
local WARNING_AREAS = {
  [30200] = { distance = 0, range = 16000, delay = 250 }, -- spores
  [30210] = { distance = 30000, range = 11000, delay = 700 }, -- the lob
}

function LessonPuffcap:Start()
  PandoraSystem.SetUnitCanLockHp(self.owner, true, HP_LIMIT)
  self:On(BATTLE_UNIT_EVENT.OnLuaFreeSkill, self.OnCast)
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
    if math.abs(heroX - x) < self.warningArea.range and math.abs(heroZ - z) < self.warningArea.range then
      PandoraSystem.SendScenePhaseCustomEvent("RedGround")
      return self:Finish()
    end
  end
end

function LessonPuffcap:Stop()
  PandoraSystem.SetUnitCanLockHp(self.owner, false)
  PandoraSystem.SetUnitLockHpStatus(self.owner, false)
end
