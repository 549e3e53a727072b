-- The lantern ward shields its caster. While it lasts, healing that she hardly needs adds to that, and her wisp shares her wounds.
local BattleScript = require "pandora.BattleScript"

Ward = BattleScript.Define()

local TIME, WISP, BOND = 6000, 1201, 1029
local SHIELD, ABSORBS = 15, 100 -- per cent of max HP, and of each blow
local FROM_HP, KEEPS, AT_MOST = 90, 50, 10 -- all in per cent

function Ward:Start(args)
  local owner = self.owner
  PandoraSystem.AddUnitShield(owner, math.floor(PandoraSystem.GetUnitMaxHp(owner) * SHIELD / 100), TIME, ABSORBS)
  self.creator = PandoraSystem.AddUnitShieldCreator(owner, FROM_HP, KEEPS, 0, TIME, AT_MOST, ABSORBS, true, self.configId, true)

  local wisps = PandoraSystem.GetSummonMonsterIds(owner, 0, WISP)
  if wisps then
    self.bond = PandoraSystem.AddBuffWithUnit(owner, owner, BOND, args[1], {})
    PandoraSystem.SetDamageJumpBuffTarget(owner, wisps[1])
  end
  self:After("ward", TIME, self.Finish)
end

function Ward:Stop()
  PandoraSystem.RemoveUnitShieldCreator(self.owner, self.creator)
  if self.bond then
    PandoraSystem.SetUnitBuffDeadWithHash(self.owner, self.bond)
  end
end
