#pragma once
// How this client was built and where its servers are. Each new client reads the settings files again.

#include "platform/base/Record.h"
#include "platform/base/Secret.h"

#include <optional>
#include <string>
#include <vector>

struct ConfigServer {  // an entry of the server list that is used without a web service
    int sid = 0;
    int group = 0;
    std::string name;
    std::string ip;
    int port = 0;
    int state = 1;
    bool recommend = false;
    bool update = false;
    std::string updateurl;
    RECORD(sid, group, name, ip, port, state, recommend, update, updateurl)
};
struct ConfigServerGroup {
    int gid = 0;
    std::string name;
    RECORD(gid, name)
};

constexpr bool EnableTwoSceneTogether = false;  // true: SceneMessageSender sends nothing

struct Config {
    int MajorVersion = 1, MidVersion = 1, MinorVersion = 1;
    std::optional<std::string> ShowVersion;  // the last part of the shown version; unset: the package's version
    int FPS = 60;
    double timeScale = 1;
    double ShowZevavIzaDelay = 0.1;  // seconds before the logo
    bool Debug = false;              // prints packets, shows errors over the screen, checks more
    bool IsBanshu = false;           // hides what the app store's reviewers mustn't see
    bool IsIphoneX = false;          // the screen has a notch: set at the start

    // Addresses, without a "/" at the end.
    bool StandIn = false;                           // play on this client's own server, not on those below
    std::string WebUrl = "http://127.0.0.1";        // error log, login steps, notice
    std::string ServerWebUrl = "http://127.0.0.1";  // update address, server list, package page
    std::string SdkWebUrl = "http://127.0.0.1";     // accounts and payment
    std::string ChatVoiceServer = "http://127.0.0.1:8000";
    std::string UpdateURL;  // used until the web service gives another

    // Keys shared with those services. They come from a settings file and are never printed.
    Secret<std::string> WebKey, HttpKey, PrivateKey;

    // Which steps of the login are used.
    std::string channel = "1";
    bool IsWebUpdate = true, IsUpdate = true;  // ask for the update address; compare versions
    bool IsServerUpdate = true;                // some servers have an update address of their own
    bool IsSdkLogin = true;                    // the platform's accounts; otherwise the player types a name
    bool IsPrivate = false;                    // the client makes the login token itself, from PrivateKey
    bool IsWebServer = true;  // the server list comes from the web service; otherwise from SvrList and SvrGroupList
    std::vector<ConfigServer> SvrList{
        {.sid = 1, .group = 1, .name = "本地服", .ip = "127.0.0.1", .port = 20000, .recommend = true}};
    std::vector<ConfigServerGroup> SvrGroupList{{1, "测试服"}};
    bool NoAutoRelogin = false;    // after a lost connection, ask the player before connecting again
    bool ShowSdkProtocol = false;  // shows the user agreement, once

    // Extension packs: whether there are any, whether they are downloaded, and whether as archives.
    bool IsExt = true, IsExtUpdate = true, ExtZip = false;
    std::vector<std::string> FirstDownloadExtList{"ext1"};

    bool EnableNewScene = true;  // false: the world is the game's first one, qkgame/earlier

    std::string Area;  // the edition; in development builds, files in area/<edition>/ replace the common ones
    bool IsDev = false;

    RECORD(MajorVersion, MidVersion, MinorVersion, ShowVersion, FPS, timeScale, ShowZevavIzaDelay, Debug, IsBanshu,
           IsIphoneX, StandIn, WebUrl, ServerWebUrl, SdkWebUrl, ChatVoiceServer, UpdateURL, WebKey, HttpKey, PrivateKey,
           channel, IsWebUpdate, IsUpdate, IsServerUpdate, IsSdkLogin, IsPrivate, IsWebServer, SvrList, SvrGroupList,
           NoAutoRelogin, ShowSdkProtocol, IsExt, IsExtUpdate, ExtZip, FirstDownloadExtList, EnableNewScene, Area,
           IsDev)
};

// The defaults, changed by the build's settings/client.json and the player's settings.json
Config readConfig(const std::string& contentFolder, const std::string& userFolder);

// Sets fields from a settings file: {"Debug": true, "FPS": 45}. An unknown key or a value of the wrong type throws an
// error that names the file and the key, but not the value.
void overlay(Config&, const std::string& path);

Config& config();
