-- Tells the lesson when the red ground of its puffcap lies under a hero. Until then the puffcap does not fall.
local BattleScript = require "pandora.BattleScript"

RedGround = BattleScript.Define()

local LINE = 300 -- thousandths of max HP

-- By skill: how far ahead the ground is red, how far from its middle, and from when it surely shows, in ms.
local GROUNDS = {
  [30200] = { ahead = 0, reach = 16000, shows = 250 }, -- spores
  [30210] = { ahead = 30000, reach = 11000, shows = 700 }, -- the lob
}

function RedGround:Start()
  PandoraSystem.SetUnitCanLockHp(self.owner, true, LINE)
  self:On(BATTLE_UNIT_EVENT.OnLuaFreeSkill, self.OnCast)
end

function RedGround:OnCast(_, args)
  self.ground = GROUNDS[args[1]]
  if self.ground then
    self:After("look", self.ground.shows, self.Look)
  end
end

function RedGround:Look()
  local x, _, z = unpack(PandoraSystem.GetUnitPosition(self.owner))
  x = x + PandoraSystem.GetUnitFace(self.owner) * self.ground.ahead
  for _, hero in ipairs(PandoraSystem.GetAllHeros() or {}) do
    local heroX, _, heroZ = unpack(PandoraSystem.GetUnitPosition(hero))
    if math.abs(heroX - x) < self.ground.reach and math.abs(heroZ - z) < self.ground.reach then
      PandoraSystem.SendScenePhaseCustomEvent("RedGround")
      return self:Finish()
    end
  end
end

function RedGround:Stop()
  PandoraSystem.SetUnitCanLockHp(self.owner, false)
  PandoraSystem.SetUnitLockHpStatus(self.owner, false)
end
