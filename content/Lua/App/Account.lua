-- The player's account with the channel. The sample plays without one too, so a failure only waits for the next visit to the title.
local Account = {}

local isLoggingIn = false

-- The sample keeps no roles: the account stands for one, at its first level.
local function reportLogin(name)
  local id = GameSdkManager.GetOpenId("")
  LogReportManager.ReportRoleEnter(id, 1, name, "0", "0", GameUtil.ServerAddress, "0", "0", "0", 0, "", "0", "", 0)
end

local function requestLogin(name)
  GameSdkManager.Login(function(isLoggedIn)
    isLoggingIn = false
    if isLoggedIn then reportLogin(name) end
  end)
end

function Account.logIn(roleName)
  if isLoggingIn or GameSdkManager.Logined then return end
  isLoggingIn = true
  if GameSdkManager.Inited then return requestLogin(roleName) end
  GameSdkManager.Init(function(isReady)
    if isReady then requestLogin(roleName) else isLoggingIn = false end
  end)
end

return Account
