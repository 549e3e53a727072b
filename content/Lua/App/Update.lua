-- Brings a released game to the version of its resource server, and follows the patch that comes after that.
-- Until the update has ended, any bundle may be of another version than the next: nothing here loads from one.
local Update = {}

local State, Error, Step = ResourcesUpdater.ResState, ResourcesUpdater.ErrorState, ResourcesUpdater.SilentState

local REASONS = {
  [Error.ServerRVLError] = "Update_NoList", [Error.WriteFileError] = "Update_CannotWrite", [Error.DeleteFileError] = "Update_CannotWrite",
  [Error.FileMD5InValid] = "Update_Damaged", [Error.NetError] = "Update_BrokenOff",
}

local address = GameMain.Instance.Launch.UpdateAddress
local updater -- of the current attempt
local unzipped = 0
local checked = "" -- the version of the files, once the server has confirmed it
local hasChanged = false -- files, since these scripts were loaded

local function stop()
  if updater and updater.IsAlive then updater:RemoveUpdater() end
  updater = nil
  hasChanged = hasChanged or ResourcesUpdater.IsUnfinished
end

local function check(version, listener)
  local own = GameMain.Instance.Object:Add(ResourcesUpdater)
  updater = own
  own:SetResServerUrl(address)
  Content.DisableDownloads()
  own:SetServerVersion(version) -- without it, a game whose patch is merged would take itself for up to date for ever
  own:add_UpdateErrorEvent(function(error)
    if updater ~= own or error == Error.LocalRVLError then return end -- the check mends the local list
    stop()
    listener:failed(REASONS[error])
  end)
  own:add_CheckUpdateEvent(function(state)
    if updater ~= own then return end
    if state == State.NeedUpdate then
      hasChanged = true
      listener:progressed(0, own.UpdateTotalSize)
      own:StartUpdate()
    elseif hasChanged or own.IsOutdated then
      listener:changed() -- scripts and manifest are loaded already
    else
      checked = version
      listener:finished()
    end
  end)
  own:add_OnUpdatingEvent(function() listener:progressed(own.UpdatedSize, own.UpdateTotalSize) end)
  own:add_OnUnZipEvent(function(share) unzipped = share end)
  own:CheckUpdater()
end

-- Whether there is something to do before the title.
function Update.isDue()
  return address ~= "" or not Update.isPlayable()
end

function Update.isPlayable()
  return not (GameUtil.ASSETBUNDLE_LOAD and ResourcesUpdater.IsUnfinished)
end

-- Whether what is wrong can only be removed, since no server has what is missing.
function Update.isRestoring()
  return address == "" and not Update.isPlayable()
end

-- One attempt. The listener hears progressed(done, total) in KiB, and then failed(reason), finished(), or changed() when the game has to restart.
function Update.run(listener)
  stop()
  if Update.isRestoring() then
    if InstalledFiles.Restore() then return listener:changed() end
    return listener:failed("Update_CannotWrite")
  end
  if address == "" then return listener:failed("Update_NoServer") end
  Frames:Run(function()
    local call = Http.Get(address .. "/" .. ResourcesUpdater.RVL):SetIdleTimeout(ResourcesUpdater.IdleTimeoutSeconds)
    coroutine.yield(Wait.For(call))
    local version = call.Error == "" and ResourcesUpdater.ParseVersionFromByte(call.Text)
    if version then check(version, listener) else listener:failed(call.Status == 0 and "Update_NoServer" or "Update_NoList") end
  end)
end

-- What two players must have in common: the version of the program, that of its files, and the tables, which have to be loaded.
function Update.versionInPlay()
  return Application.Version .. "+" .. checked .. "+" .. Content.GetConfigVersion()
end

-- Whether the late levels are there. A checkout has everything.
function Update.isPatched()
  return not GameUtil.ASSETBUNDLE_LOAD or GameUtil.GetSilentState() >= Step.UpLoaclRVLFinish
end

-- How much of the patch is done, from 0 to 1; or nil and the reason why it does not go on.
function Update.patchProgress()
  local DOWNLOAD = 0.8 -- its share of the whole
  if not (updater and updater.IsAlive) then return nil, "Update_NoServer" end
  if updater.PatchError ~= Error.None then return nil, REASONS[updater.PatchError] end
  if GameUtil.GetSilentState() > Step.None then return DOWNLOAD + (1 - DOWNLOAD) * unzipped end
  return DOWNLOAD * math.min(1, updater.UpdatedSize / math.max(1, updater.UpdateSubTotalSize))
end

return Update
