-- The player's account with the channel. The sample plays without one too, so a failure only waits for the next visit to the title.
local Account = {}

local isAsking = false

-- The sample keeps no roles: the account stands for one, at its first level.
local function report(name)
  local id = GameSdkManager.GetOpenId("")
  LogReportManager.ReportRoleEnter(id, 1, name, "0", "0", GameUtil.ServerAddress, "0", "0", "0", 0, "", "0", "", 0)
end

local function logIn(name)
  GameSdkManager.Login(function(isLoggedIn)
    isAsking = false
    if isLoggedIn then report(name) end
  end)
end

function Account.enter(roleName)
  if isAsking or GameSdkManager.Logined then return end
  isAsking = true
  if GameSdkManager.Inited then return logIn(roleName) end
  GameSdkManager.Init(function(isReady)
    if isReady then logIn(roleName) else isAsking = false end
  end)
end

return Account
