-- Lists the recorded battles page by page, newest first. Selecting one replays it.
local Menu = require "Ui.Menu"
local Catalog = require "App.Catalog"
local Session = require "App.Session"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Records = View.define { layout = "Records" }

local ROWS_PER_PAGE = 7
local CLIENT_RECORD = 0 -- record type for files that the game writes itself
local MAX_NAMES = 2
local EDITOR = { isEditor = true, cannotReplay = not GameMain.Instance.LaunchOptions.OpenEditor } -- records do not contain the monsters that are placed in the editor

local function listFiles()
  local files = {}
  for _, name in ipairs(BattleHelper.GetRecordFiles() or {}) do
    if name:match("%.record%.log$") then files[#files + 1] = name end
  end
  table.sort(files, function(a, b) return a > b end)
  return files
end

local function formatDate(file)
  local year, month, day, hour, minute = file:match("^(%d%d%d%d)(%d%d)(%d%d)(%d%d)(%d%d)")
  return year and ("%s-%s-%s  %s:%s"):format(year, month, day, hour, minute) or file:sub(1, 16)
end

function Records:open()
  BattleHelper.SetRecordPlayType(CLIENT_RECORD)
  self.files, self.page, self.rows, self.levelsById = listFiles(), 1, {}, {}
  for _, level in ipairs(Catalog.levels) do
    local id = GameApi.GetSetupLevelId(level.name)
    self.levelsById[id] = self.levelsById[id] or level
  end
  self.pageCount = math.max(math.ceil(#self.files / ROWS_PER_PAGE), 1)
  self:find("Panel/None").Active = #self.files == 0
  self:find("Panel/Foot/Page").Active = self.pageCount > 1
  self:fadeIn()
  self:popIn("Panel", 0.95)
end

-- Shows the first page. Must be called after the view has opened, because only open views receive the player names (SetRecordPlayers).
function Records:showFirstPage()
  self:turnPage(0)
end

-- Shows the next or previous page. Removes the old menu's listeners first, because the pages share some buttons.
function Records:turnPage(direction)
  for _, row in ipairs(self.rows) do
    row.root.Active = false
    row.root:Destroy()
  end
  for _, pointerEvents in ipairs(self.root:GetAll(PointerEvents, true)) do pointerEvents:Clear() end

  self.page, self.rows, self.menu = Menu.wrapIndex(self.page, direction, self.pageCount), {}, Menu.new()
  for i = (self.page - 1) * ROWS_PER_PAGE + 1, math.min(self.page * ROWS_PER_PAGE, #self.files) do self:addRow(self.files[i]) end
  self:setText("Panel/Foot/Page/Value", Text.get("Records_Page", self.page, self.pageCount))
  if self.pageCount > 1 then self.menu:addSelector(self:find("Panel/Foot/Page"), function(turn) self:turnPage(turn) end) end
  self.menu:add(self:find("Panel/Foot/Done"), function() self:back() end)
  if direction ~= 0 then self.menu:select(#self.rows + 1) end
end

-- Adds a row with the level, the players and the date of a recorded battle.
function Records:addRow(file)
  self.players = {}
  -- GetRecordHeader can raise an error if the file is corrupted. The call also sets self.players through the SetRecordPlayers event.
  local isRead, header = pcall(BattleHelper.GetRecordHeader, file)
  local levelId = isRead and tonumber(header:match("\nlevelId:(%d+)\nbattleUid:[^\n]*$") or "")
  local level = self.levelsById[levelId] or BattleHelper.IsEditorReplay(file) and EDITOR or {}
  local title = level.isEditor and "Title_Editor" or level.name and "Setup_" .. level.name
  local place = title and Text.get(title) or levelId and Text.get("Records_Level", levelId)

  local row = self:addCopy("Panel/Rows/Record")
  self.rows[#self.rows + 1] = row
  row:setText("Text", place or Text.get("Records_Damaged"))
  local names = table.concat(self.players, ", ", 1, math.min(#self.players, MAX_NAMES))
  row:setText("Players", Label.EscapeTags(names) .. (#self.players > MAX_NAMES and " …" or ""))
  row:setText("Date", formatDate(file))
  if level.cannotReplay then row:setText("Players", Text.get("Records_NoReplay")) end
  local replay = place and not level.cannotReplay and function()
    if level.isEditor then return Session.replayInEditor(file) end
    Session.replay(file, place, level.name)
  end
  self.menu:add(row.root, replay, self.pageCount > 1 and function(turn) self:turnPage(turn) end)
end

function Records.on:SetRecordPlayers(...)
  self.players = { ... }
end

function Records:back()
  Views.close("Records")
end

return Records
