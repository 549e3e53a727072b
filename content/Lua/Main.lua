-- The first script. The program calls Main.Start, and from then on the scripts lead.
local Bridge = require "CsharpBridge"

Main = {}

local NO_CONTENT = 4 -- exit code
local LONGEST_LOADING = 600 -- frames; the tables alone take about 100
local LEVEL, SETUP = 1001, "Causeway:Blade"

-- The game takes a preference that was never set for "off".
local switchesOn = {
  "GameMusicToggle", "GameSoundToggle",
  "IsShowSelfBattleEff", "IsShowFriendBattleEff", "IsShowSelfSummons", "IsShowFriendSummons",
  "IsShowSelfJumpFont", "IsShowFriendJumpFont", "IsShowSelfPet", "IsShowFriendPet",
  "IsShowSelfCameraShake", "IsShowOtherCameraShake", "IsShowSelf2Awake2dAnimation", "IsShowFriend2Awake2dAnimation",
}

local function writeDefaults()
  for _, key in ipairs(switchesOn) do
    if not Preferences.Has(key) then Preferences.Set(key, 1) end
  end
end

-- Nobody should sit before a launcher that never goes.
local function awaitBattle()
  for _ = 1, LONGEST_LOADING do
    if Bridge.isInScene then
      local launcher = LauncherUI.Instance
      return launcher and launcher:Destroy()
    end
    coroutine.yield()
  end
  print("The battle cannot begin. The lines above tell what the content lacks.")
  Application.Quit(NO_CONTENT)
end

-- What is sent before the link says Connected vanishes.
local function enterBattle()
  local host, port = GameUtil.ServerAddress:match("^(.*):(%d+)$")
  local link = NetLinkManager.Instance:Create("Game", NetBuffer.DafultSize)
  link.NetworkStatusEvent = function(status)
    if status == NetStatus.Connected then BattleManager.Instance:EnterBattle(LEVEL, SETUP) end
  end
  link:ConnectToServer(host, tonumber(port))
end

function Main.Start()
  LuaFunctionCaller.Instance:RegisterCaller("CsharpBridge", Bridge)
  writeDefaults()
  GameUtil.CheckBattleConfig()
  enterBattle()
  Frames:Run(awaitBattle)
end

-- Before a restart.
function Main.Destroy()
  BattleManager.Instance:Dispose()
  NetLinkManager.Instance:Dispose("Game")
end
