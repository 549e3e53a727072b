-- Brings a released game to the version of its resource server, and follows the patch that comes after that.
-- Until the update has ended, any bundle may be of another version than the next: nothing here loads from one.
local Update = {}

local State, Error, PatchState = ResourcesUpdater.ResState, ResourcesUpdater.ErrorState, ResourcesUpdater.SilentState

local REASONS = {
  [Error.ServerRVLError] = "Update_NoList", [Error.WriteFileError] = "Update_CannotWrite", [Error.DeleteFileError] = "Update_CannotWrite",
  [Error.FileMD5InValid] = "Update_Damaged", [Error.NetError] = "Update_BrokenOff",
}

local address = GameMain.Instance.Launch.UpdateAddress
local updater -- of the current attempt
local unzipProgress = 0
local confirmedVersion = "" -- the version of the files, once the server has confirmed it
local hasChangedFiles = false -- files, since these scripts were loaded

local function stopUpdater()
  if updater and updater.IsAlive then updater:RemoveUpdater() end
  updater = nil
  hasChangedFiles = hasChangedFiles or ResourcesUpdater.IsUnfinished
end

local function checkFiles(version, listener)
  local currentUpdater = GameMain.Instance.Object:Add(ResourcesUpdater)
  updater = currentUpdater
  currentUpdater:SetResServerUrl(address)
  Content.DisableDownloads()
  currentUpdater:SetServerVersion(version) -- without it, a game whose patch is merged would take itself for up to date for ever
  currentUpdater:add_UpdateErrorEvent(function(error)
    if updater ~= currentUpdater or error == Error.LocalRVLError then return end -- the check mends the local list
    stopUpdater()
    listener:onFailed(REASONS[error])
  end)
  currentUpdater:add_CheckUpdateEvent(function(state)
    if updater ~= currentUpdater then return end
    if state == State.NeedUpdate then
      hasChangedFiles = true
      listener:onProgress(0, currentUpdater.UpdateTotalSize)
      currentUpdater:StartUpdate()
    elseif hasChangedFiles or currentUpdater.IsOutdated then
      listener:onRestartRequired() -- scripts and manifest are loaded already
    else
      confirmedVersion = version
      listener:onFinished()
    end
  end)
  currentUpdater:add_OnUpdatingEvent(function() listener:onProgress(currentUpdater.UpdatedSize, currentUpdater.UpdateTotalSize) end)
  currentUpdater:add_OnUnZipEvent(function(progress) unzipProgress = progress end)
  currentUpdater:CheckUpdater()
end

-- Whether there is something to do before the title.
function Update.isRequired()
  return address ~= "" or not Update.isPlayable()
end

function Update.isPlayable()
  return not (GameUtil.ASSETBUNDLE_LOAD and ResourcesUpdater.IsUnfinished)
end

-- Whether what is wrong can only be removed, since no server has what is missing.
function Update.mustRestore()
  return address == "" and not Update.isPlayable()
end

-- One attempt. The listener hears progressed(done, total) in KiB, and then failed(reason), finished(), or changed() when the game has to restart.
function Update.run(listener)
  stopUpdater()
  if Update.mustRestore() then
    if InstalledFiles.Restore() then return listener:onRestartRequired() end
    return listener:onFailed("Update_CannotWrite")
  end
  if address == "" then return listener:onFailed("Update_NoServer") end
  Frames:Run(function()
    local call = Http.Get(address .. "/" .. ResourcesUpdater.RVL):SetIdleTimeout(ResourcesUpdater.IdleTimeoutSeconds)
    coroutine.yield(Wait.For(call))
    local version = call.Error == "" and ResourcesUpdater.ParseVersionFromByte(call.Text)
    if version then checkFiles(version, listener) else listener:onFailed(call.Status == 0 and "Update_NoServer" or "Update_NoList") end
  end)
end

-- What two players must have in common: the version of the program, that of its files, and the tables, which have to be loaded.
function Update.getCompatibilityVersion()
  return Application.Version .. "+" .. confirmedVersion .. "+" .. Content.GetConfigVersion()
end

-- Whether the late levels are there. A checkout has everything.
function Update.isPatchInstalled()
  return not GameUtil.ASSETBUNDLE_LOAD or GameUtil.GetSilentState() >= PatchState.UpLoaclRVLFinish
end

-- How much of the patch is done, from 0 to 1; or nil and the reason why it does not go on.
function Update.getPatchProgress()
  local DOWNLOAD_FRACTION = 0.8 -- its share of the whole
  if not (updater and updater.IsAlive) then return nil, "Update_NoServer" end
  if updater.PatchError ~= Error.None then return nil, REASONS[updater.PatchError] end
  if GameUtil.GetSilentState() > PatchState.None then return DOWNLOAD_FRACTION + (1 - DOWNLOAD_FRACTION) * unzipProgress end
  return DOWNLOAD_FRACTION * math.min(1, updater.UpdatedSize / math.max(1, updater.UpdateSubTotalSize))
end

return Update
