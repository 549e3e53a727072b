-- Logs the player in to the online store that distributes the game. The game can also be played without an account.
local Account = {}

local isLoggingIn = false

-- Reports the login. The report requires character data, so a placeholder level 1 character is sent.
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

-- Returns whether a login has started, but has neither succeeded nor failed yet.
function Account.isLoggingIn() return isLoggingIn end

return Account
