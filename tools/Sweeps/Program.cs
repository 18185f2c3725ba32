using Stonewake.Sweeps;
using Stonewake.Weeks;

// Goes through whole kinds of things in the game, without a window, and says what is wrong: a line each, then how many were tried.
// Ends with 1 if something is. It finds by itself what can be pressed, so new screens are swept, too.
//   dotnet run -c Release --project tools/Sweeps -- SWEEP [ARGUMENTS]
// "level:7" among the arguments of boundaries, mornings, doubles, questions, hands, texts, greys, languages or pictures: it is done by somebody who has just
// reached that level and hears his next lessons, on a machine on which lists take their time. Otherwise by somebody who has something of everything.
// Where the disk is slow, TMPDIR=/dev/shm before the command lets long sweeps end several times sooner.
//     shortcuts                            every way that content can name
//     boundaries [BORDER] [PART] [WHERE]   a border of time passes with each place open. BORDER: midnight, monday, month,
//                                          year or sleep (three days). PART: 0/2 and 1/2 share the work. WHERE: houses or panels
//     mornings [BORDER]                    a border of time passes with each place open: what it shows then, and after a new start.
//                                          BORDER also: back or ahead (the clock is set by a day), days, weeks or season (asleep)
//     clocks                               the clock is set back and ahead, or the machine sleeps long: what a day brings comes once
//     crossings [REGION ...]               battles in places that close or begin anew
//     late                                 prizes that are collected after their time
//     leaving                              something is under way, and the player goes
//     endings                              a raid or a guild's quest ends while the player looks at it
//     doubles [PART] [DEPTH] [WHERE]       every press that tells the server something: twice, with the program closed
//                                          at once, with the server away, with its answer lost. "doubles deep [NAME ...]"
//                                          tries those before which something has to be chosen. "minutes:8" among the arguments:
//                                          as many as there is time for, of each kind one before a second
//     questions [WHERE]                    every question is answered with Escape and with its X
//     hands [WHERE]                        wheel, drags, quick swipes, lit tabs, double presses and Escape in every place,
//                                          also in a battle. WHERE: houses, panels or battle
//     texts [LANGUAGE] [WHERE]             every text that is seen on the way: what it says, and whether it can be read
//     greys [WHERE]                        every button that is switched off is pressed: it should say why
//     languages [LANGUAGE] [WHERE]         all texts are read anew with each place open, in the town in another language
//     promises [WHICH]                     what buttons, prices and previews announce, and what the player has then. WHICH: tea,
//                                          stars, shapes, badges, lessons, houses, glyphs, shortcuts, battles, cellar, ferry, outings,
//                                          contests, guilds, cocoa, or presses for everything that is paid or collected by one press
//     pictures FOLDER [LANGUAGE] [NAME ...]    a picture of everything that can be seen, in three shapes of the window:
//                                          the only one that needs a display. Names are states like E_MAP, shortcuts like
//                                          gatcha:toJoker, or screens and popups like "PopupDialogConfirm:TID_OK", with buttons
//                                          to press or states to go to then: "battle:region_0000>ButtonPlay>team>fight",
//                                          "E_CHARACTER_COLLECTION>E_CREATURE_VIEWER:creature_0003>ButtonAR"; without any it finds all.
//                                          STONEWAKE_PICTURE=4 before the command takes them as the best graphics cards draw them
var sweeps = new Dictionary<string, Action<Faults, string[]>>
{
    ["shortcuts"] = ShortcutSweep.Run,
    ["boundaries"] = BoundarySweep.Run,
    ["mornings"] = MorningSweep.Run,
    ["clocks"] = ClockSweep.Run,
    ["crossings"] = CrossingSweep.Run,
    ["late"] = LateSweep.Run,
    ["leaving"] = LeavingSweep.Run,
    ["endings"] = EndingSweep.Run,
    ["doubles"] = DoubleSweep.Run,
    ["questions"] = QuestionSweep.Run,
    ["hands"] = HandSweep.Run,
    ["texts"] = TextSweep.Run,
    ["greys"] = GreySweep.Run,
    ["languages"] = LanguageSweep.Run,
    ["promises"] = PromiseSweep.Run,
    ["pictures"] = PictureSweep.Run,
};
if (args.Length == 0 || !sweeps.TryGetValue(args[0], out var sweep))
{
    Console.Error.WriteLine($"One of: {string.Join(", ", sweeps.Keys)}");
    return 2;
}
var faults = new Faults();
Player.NamedLevel = Grown.LevelIn(args);
sweep(faults, [.. args[1..].Where(static word => !word.StartsWith(Grown.Prefix))]);
return faults.End();
