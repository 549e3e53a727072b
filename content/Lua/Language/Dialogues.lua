-- Dialogues, keyed by id. Levels start them with the DialogView action. Action names in braces, such as {attack}, are replaced by the keys bound to them. "who"
-- is the speaker, whose portrait is in UI/Face and whose name has the text key Speaker_<who>. There are two special speakers: "Hero" is the local player's
-- hero, and "Teacher" is a playable hero that the local player has not chosen.
return {
  [1] = {
    { who = "Warden", text = "Far enough, little flame. None pass this gate before the last lantern is out." },
    { who = "Hero", text = "Then you have a long night ahead of you. I have lit every one on the way." },
  },

  -- First Lesson
  [2] = {
    { who = "Teacher", text = "The lanterns are up, and things stir under them. Show me how you move before you carry the flame." },
  },
  [3] = {
    { who = "Teacher", text = "That will do. The causeway lies east, and its warden does not spar." },
    { who = "Hero", text = "Keep the tea warm." },
  },

  -- The Undercroft
  [4] = {
    { who = "Keeper", text = "Warm your hands at the brazier, and drink from the spring. The captain waits in the cistern, to the east." },
    { who = "Hero", text = "And that hatch in the back? Something breathes behind it." },
    { who = "Keeper", text = "Something that hoards. If you have had enough instead, the golden light takes us both home." },
  },
}
