-- The entry point of the scripts on the verification server. Apart from this file, only battle scripts run there.
VerifyMain = {}

-- The functions that the level action CsharpbridgeFuncVerifyEnable can call. They must affect the battle in the same way as the functions with the same names
-- in CsharpBridge.lua.
local bridge = {}
LuaFunctionCaller.Instance:RegisterCaller("CsharpBridge", bridge)

-- Loads the config tables. The server starts accepting jobs once VerifyServerConfigLoadFinish has been called.
function VerifyMain.Start()
  GameUtil.CheckBattleConfig()
  VerifyServerEnv.Instance:InitBattleConfig(function() GameUtil.VerifyServerConfigLoadFinish() end)
end

-- Called after each job, before garbage collection. Scripts must release all data from the finished battle here.
function VerifyMain.CollectGC()
end
