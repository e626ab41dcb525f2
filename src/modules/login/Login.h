#pragma once
// The way from the account into the world, and back:
//     account -> server list -> start -> connection -> character -> first data -> loading screen -> world
// A connection that is lost in the game mends itself; when that takes long, the player may leave. Whatever ends an
// attempt to log in leads back to the title screen, which keeps account and server.

#include <string>

namespace Login {

void requestLogin();    // who plays?
void requestSwitch();   // somebody else
void updateToken();     // of a build that makes its own: from account and loginTime
void onRequestLogin();  // the account is known: which server?

void connect();                             // to the address in master().login()
void disconnect();                          // tells nobody
void waitForServer(const char* errorCode);  // the indicator; in the end back to the title, with that code
void backLogin();

// What the entry into the game and the reconnection tell each other.
void relogin();       // one more attempt
void reloginLater();  // it has failed
void reloginSoon(double seconds);
void updateReloginTips();                      // the sign that the connection is lost
std::string failure(const std::string& code);  // "it didn't work", with the code for the support
void failed(const std::string& code);          // back to the title, and says so
void entered();                                // all first data has come: there is nothing left to mend

}
