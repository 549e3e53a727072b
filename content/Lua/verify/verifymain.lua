-- The first script of the verification server. It has no views and no bridge: beside this one only battle scripts run.
VerifyMain = {}

-- The server takes jobs once it has heard that the tables are loaded.
function VerifyMain.Start()
  GameUtil.CheckBattleConfig()
  VerifyServerEnv.Instance:InitBattleConfig(function() GameUtil.VerifyServerConfigLoadFinish() end)
end

-- After every job. The program has collected all garbage by then, that of the scripts too; here they drop what they have kept of a battle.
function VerifyMain.CollectGC()
end
