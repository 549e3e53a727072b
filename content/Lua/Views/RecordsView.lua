-- The battles that this machine has recorded, the newest first and page by page. Choosing one replays it.
local Menu = require "Ui.Menu"
local Offer = require "App.Offer"
local Session = require "App.Session"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Records = View.define { layout = "Records" }

local ROWS = 7
local CLIENT_RECORD = 0 -- the kind that the game writes itself
local MOST_NAMES = 2
local EDITOR = { isEditor = true, isUnrepeatable = not GameMain.Instance.Launch.IsEditor } -- no record holds the monsters that it places

local function listFiles()
  local files = {}
  for _, name in ipairs(BattleHelper.GetRecordFiles() or {}) do
    if name:match("%.record%.log$") then files[#files + 1] = name end
  end
  table.sort(files, function(a, b) return a > b end)
  return files
end

local function dateOf(file)
  local year, month, day, hour, minute = file:match("^(%d%d%d%d)(%d%d)(%d%d)(%d%d)(%d%d)")
  return year and ("%s-%s-%s  %s:%s"):format(year, month, day, hour, minute) or file:sub(1, 16)
end

function Records:open()
  BattleHelper.SetRecordPlayType(CLIENT_RECORD)
  self.files, self.page, self.rows, self.levels = listFiles(), 1, {}, {}
  for _, level in ipairs(Offer.levels) do
    local id = Content.GetLevelOfSetup(level.name)
    self.levels[id] = self.levels[id] or level
  end
  self.pages = math.max(math.ceil(#self.files / ROWS), 1)
  self:find("Panel/None").Active = #self.files == 0
  self:find("Panel/Foot/Page").Active = self.pages > 1
  self:fadeIn()
  self:pop("Panel", 0.95)
end

-- Not while it opens: only a view that is open hears the names of the players.
function Records:list()
  self:turnPage(0)
end

-- Each page has a menu of its own, so the entries that stay lose the listeners of the last.
function Records:turnPage(way)
  for _, row in ipairs(self.rows) do
    row.root.Active = false
    row.root:Destroy()
  end
  for _, touch in ipairs(self.root:GetAll(PointerEvents, true)) do touch:Clear() end

  self.page, self.rows, self.menu = Menu.step(self.page, way, self.pages), {}, Menu.new()
  for i = (self.page - 1) * ROWS + 1, math.min(self.page * ROWS, #self.files) do self:addRow(self.files[i]) end
  self:write("Panel/Foot/Page/Value", Text.get("Records_Page", self.page, self.pages))
  if self.pages > 1 then self.menu:addChooser(self:find("Panel/Foot/Page"), function(turn) self:turnPage(turn) end) end
  self.menu:add(self:find("Panel/Foot/Done"), function() self:back() end)
  if way ~= 0 then self.menu:choose(#self.rows + 1) end
end

-- Reading the header also tells the names of the players. It raises an error when the battle after it is damaged.
function Records:addRow(file)
  self.players = {}
  local isRead, header = pcall(BattleHelper.GetRecordHeader, file)
  local levelId = isRead and tonumber(header:match("\nlevelId:(%d+)\nbattleUid:[^\n]*$") or "")
  local level = self.levels[levelId] or BattleHelper.IsEditorRecord(file) and EDITOR or {}
  local title = level.isEditor and "Title_Editor" or level.name and "Setup_" .. level.name
  local place = title and Text.get(title) or levelId and Text.get("Records_Level", levelId)

  local row = self:copy("Panel/Rows/Record")
  self.rows[#self.rows + 1] = row
  row:write("Text", place or Text.get("Records_Damaged"))
  row:write("Players", table.concat(self.players, ", ", 1, math.min(#self.players, MOST_NAMES)) .. (#self.players > MOST_NAMES and " …" or ""))
  row:write("Date", dateOf(file))
  if level.isUnrepeatable then row:write("Players", Text.get("Records_NoReplay")) end
  local replay = place and not level.isUnrepeatable and function()
    if level.isEditor then return Session.replayInEditor(file) end
    Session.replay(file, place, level.name)
  end
  self.menu:add(row.root, replay, function(turn) self:turnPage(turn) end)
end

function Records.on:SetRecordPlayers(...)
  self.players = { ... }
end

function Records:back()
  Views.close("Records")
end

return Records
