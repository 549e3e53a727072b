-- Updates the game, and then downloads the "patch": the levels that are not part of the initial installation. Do not load asset bundles in this module, because
-- an interrupted update can leave behind bundles of different versions.
local Update = {}

local State, Error, PatchState = ResourcesUpdater.ResState, ResourcesUpdater.ErrorState, ResourcesUpdater.SilentState

local REASONS = {
  [Error.ServerRVLError] = "Update_NoList", [Error.WriteFileError] = "Update_CannotWrite", [Error.DeleteFileError] = "Update_CannotWrite",
  [Error.FileMD5InValid] = "Update_Damaged", [Error.NetError] = "Update_BrokenOff",
}

local address = GameMain.Instance.LaunchOptions.ResourceServerUrl
local updater -- the updater component of the current attempt
local unzipProgress = 0
local contentVersion = ResourcesUpdater.InstalledRelease -- the version of the loaded files
local hasChangedFiles = false -- whether files have changed since these scripts were loaded

local function stopUpdater()
  if updater and updater.IsAlive then updater:RemoveUpdater() end
  updater = nil
  hasChangedFiles = hasChangedFiles or ResourcesUpdater.IsUpdateRequired
end

local function checkFiles(version, listener)
  local currentUpdater = GameMain.Instance.SceneObject:Add(ResourcesUpdater)
  updater = currentUpdater
  currentUpdater:SetResServerUrl(address)
  GameApi.DisableOnDemandDownloads()
  currentUpdater:SetServerVersion(version) -- without this, a game with an installed patch would always count as up to date
  currentUpdater:add_UpdateErrorEvent(function(error)
    if updater ~= currentUpdater or error == Error.LocalRVLError then return end -- the update check repairs the local file list
    stopUpdater()
    listener:onFailed(REASONS[error])
  end)
  currentUpdater:add_CheckUpdateEvent(function(state)
    if updater ~= currentUpdater then return end
    if state == State.NeedUpdate then
      hasChangedFiles = true
      listener:onProgress(0, currentUpdater.UpdateTotalSize)
      currentUpdater:StartUpdate()
    elseif hasChangedFiles or currentUpdater.AreLoadedFilesOutdated then
      listener:onRestartRequired() -- a restart is required, because the old scripts and manifest are still loaded
    else
      contentVersion = version
      listener:onFinished()
    end
  end)
  currentUpdater:add_OnUpdatingEvent(function() listener:onProgress(currentUpdater.UpdatedSize, currentUpdater.UpdateTotalSize) end)
  currentUpdater:add_OnUnZipEvent(function(progress) unzipProgress = progress end)
  currentUpdater:CheckUpdater()
end

-- Returns whether an update check or repair is required before the title screen.
function Update.isRequired()
  return address ~= "" or not Update.isPlayable()
end

function Update.isPlayable()
  return not (GameUtil.ASSETBUNDLE_LOAD and ResourcesUpdater.IsUpdateRequired)
end

-- Returns whether all downloaded files must be deleted, because an update was interrupted and cannot be resumed without an update server.
function Update.mustRestore()
  return address == "" and not Update.isPlayable()
end

-- Starts an update attempt. The listener receives onProgress(doneKiB, totalKiB), and finally onFailed(reason), onFinished() or onRestartRequired().
function Update.run(listener)
  stopUpdater()
  if Update.mustRestore() then
    if InstalledFiles.DeleteDownloads() then return listener:onRestartRequired() end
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

-- Returns the combined version of the program, its assets and its config tables. Only players with the same version can join the same battle. Load the config
-- tables before calling this function.
function Update.getCompatibilityVersion()
  return Application.Version .. "+" .. contentVersion .. "+" .. GameApi.GetConfigVersion()
end

-- Returns whether the levels from the patch are installed. A source checkout always contains them.
function Update.isPatchInstalled()
  return not GameUtil.ASSETBUNDLE_LOAD or GameUtil.GetSilentState() >= PatchState.UpLoaclRVLFinish
end

-- Returns the installation progress of the patch from 0 to 1. If the patch cannot be installed, returns nil and the localization key of the reason.
function Update.getPatchProgress()
  local DOWNLOAD_FRACTION = 0.8 -- the download's share of the total progress; the rest is unzipping
  if not (updater and updater.IsAlive) then return nil, "Update_NoServer" end
  if updater.PatchError ~= Error.None then return nil, REASONS[updater.PatchError] end
  if GameUtil.GetSilentState() > PatchState.None then return DOWNLOAD_FRACTION + (1 - DOWNLOAD_FRACTION) * unzipProgress end
  return DOWNLOAD_FRACTION * math.min(1, updater.UpdatedSize / math.max(1, updater.UpdateSubTotalSize))
end

return Update
